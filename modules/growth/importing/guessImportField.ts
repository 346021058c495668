import type { ImportField, ImportKind } from '~/packages/core/customers/importRows'

/** Which field the name of a column means: the first rule that fits, on its small letters and digits. */
const rules: Record<ImportKind, [RegExp, ImportField][]> = {
  contacts: [
    [/first/, 'first_name'],
    [/last/, 'last_name'],
    [/email/, 'email'],
    [/phone|mobile|tel/, 'phone'],
    [/title|^position$/, 'job_title'],
    [/source/, 'lead_source'],
    [/department|^dept$/, 'department'],
    [/linkedin/, 'linkedin_url'],
    [/note|comment/, 'notes'],
  ],
  companies: [
    [/domain/, 'domain'],
    [/industry|sector/, 'industry'],
    [/size|employees|headcount/, 'size'],
    [/website|url|homepage/, 'website'],
    [/phone|tel/, 'phone'],
    [/note|comment/, 'notes'],
    [/company|organization|^name$/, 'name'],
  ],
}

export function guessImportField(kind: ImportKind, header: string): ImportField | 'skip' {
  const name = header.toLowerCase().replace(/[^a-z0-9]/g, '')
  return rules[kind].find(([rule]) => rule.test(name))?.[1] ?? 'skip'
}

/** Further names, also in Norwegian, for the fields that nothing else fills. */
const otherNames: Record<ImportKind, [RegExp, ImportField][]> = {
  contacts: [
    [/^fornavn$/, 'first_name'],
    [/^etternavn$/, 'last_name'],
    [/mail|e-?post/, 'email'],
    [/mobil/, 'phone'],
    [/stilling|tittel/, 'job_title'],
    [/^(company|organi[sz]ation|employer|firma|selskap|bedrift)( ?name|navn)?$/, 'company'],
    [/avdeling/, 'department'],
    [/notat|kommentar/, 'notes'],
    [/^(full ?|hele )?(name|navn)$/, 'first_name'],
  ],
  companies: [
    [/nettside|nettsted|hjemmeside/, 'website'],
    [/bransje/, 'industry'],
    [/ansatte/, 'size'],
    [/notat|kommentar/, 'notes'],
    [/^(navn|(firma|selskap|bedrift)(s?navn)?)$/, 'name'],
  ],
}

/** Which fields the columns of a file fill, by their names. */
export function guessImportFields(kind: ImportKind, names: string[]): (ImportField | 'skip')[] {
  const fields = names.map((name) => guessImportField(kind, name))
  for (const [place, name] of names.entries()) {
    if (fields[place] !== 'skip') continue
    const meant = otherNames[kind].find(([rule]) => rule.test(name.trim().toLowerCase()))?.[1]
    if (meant && !fields.includes(meant)) fields[place] = meant
  }
  return fields
}
