import type { ImportField, ImportKind } from '~/packages/core/customers/importRows'

/** Which field an English name means that holds more than the words we know: the first rule that fits, on its small letters and digits. */
const rules: Record<ImportKind, [RegExp, ImportField][]> = {
  contacts: [
    [/firstname|^first$/, 'first_name'],
    [/lastname|^last$/, 'last_name'],
    [/email/, 'email'],
    [/phone|mobile|tel/, 'phone'],
    [/title|^position$/, 'job_title'],
    [/source/, 'lead_source'],
    [/department|^dept$/, 'department'],
    [/linkedin/, 'linkedin_url'],
    [/language|^lang$/, 'language'],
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
