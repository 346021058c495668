const summary = `<div style="padding:12px 16px;border:1px solid #e5e7eb;border-radius:8px"><p style="margin:0">12 approvals processed, 5 new hires onboarded, 3 inspections completed.</p></div>`

/** The first that fits a key says what stands for it. */
const samples: [key: RegExp, sample: string][] = [
  [/name/, 'Robin Sample'],
  [/email/, 'robin@customer.example'],
  [/date/, 'Mar 10, 2026'],
  [/url|link/, '#'],
  [/hours/, '38.5'],
  [/amount|pay|total|spent/, '$4,250.00'],
  [/period|week_label/, 'Mar 3 – Mar 9, 2026'],
  [/percentage/, '85'],
  [/count/, '3'],
  [/emoji/, '✅'],
  [/summary_html/, summary],
]

/** Something to read in place of what a template takes from its records. */
export const sampleTemplateVariables = <Key extends string>(variables: Record<Key, unknown>): Record<Key, string> =>
  Object.fromEntries(
    Object.keys(variables).map((key) => [
      key,
      samples.find(([pattern]) => pattern.test(key))?.[1] ?? key.replaceAll('_', ' '),
    ]),
  ) as Record<Key, string>
