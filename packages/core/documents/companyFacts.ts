/** What is said of the company that sends a paper: the name of the value, and what stands before it. */
type Fact = { path: string; before: string }

/** Who sends it. Whatever draws a paper takes these from here, and says at its end what it hasn't said further up. */
export const companyFacts: Fact[] = [
  { path: 'company.address', before: '' },
  { path: 'company.registration_number', before: 'Reg. no. ' },
  { path: 'company.vat_number', before: 'VAT ' },
]

/** What stands below each paper, in lines of their own. */
export const footTexts: Fact[] = [
  { path: 'defaults.footer_text', before: '' },
  { path: 'defaults.terms_url', before: 'Terms: ' },
  { path: 'defaults.legal_disclaimer', before: '' },
]
