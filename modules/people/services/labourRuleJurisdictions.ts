const codes = 'US EU SG AU CA GB DE FR JP NZ IN AE BR MX PH MY ZA IE NL'.split(' ')

/** Whose rules for work can be chosen, as "Singapore (SG)". */
export function labourRuleJurisdictions(language: string): { value: string; label: string }[] {
  const names = new Intl.DisplayNames([language], { type: 'region' })
  return codes.map((code) => ({ value: code, label: `${code === 'AE' ? 'UAE' : names.of(code)} (${code})` }))
}
