/** Browsers name the two written forms of Norwegian, and some languages by older codes. */
const sameLanguage: Record<string, string> = { nb: 'no', nn: 'no', iw: 'he', in: 'id' }

/** The first language of a person that there are texts for; a regional form may stand in for by its base. */
export function matchLanguage(wanted: readonly string[], available: readonly string[]): string | undefined {
  for (const tag of wanted) {
    const base = tag.split('-')[0]!.toLowerCase()
    const found = [tag, base, sameLanguage[base] ?? ''].find((code) => code === 'en' || available.includes(code))
    if (found) return found
  }
  return undefined
}
