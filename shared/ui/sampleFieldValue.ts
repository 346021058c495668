type FormField = { type: string; key: string; label: string }
type Rule = [isIt: (field: FormField, words: string) => boolean, value: string | true]

const rules: Rule[] = [
  [({ type }) => type === 'checkbox', true],
  [({ type }, words) => type === 'email' || words.includes('email'), 'jane.doe@company.example'],
  [({ type }, words) => type === 'phone' || words.includes('phone'), '+1 555 555 0142'],
  [({ type }) => type === 'number', '42'],
  [({ type }) => type === 'date', '2026-07-04'],
  [(_, words) => words.includes('first'), 'Jane'],
  [(_, words) => words.includes('last'), 'Doe'],
  [(_, words) => words.includes('company'), 'Acme Inc'],
  [({ type }, words) => type === 'textarea' || /message|notes/.test(words), "Hi — I'd like to learn more."],
]

/** What somebody might fill into a field of a form, for examples. */
export function sampleFieldValue(field: FormField): string | true {
  const words = `${field.type} ${field.key} ${field.label}`.toLowerCase()
  return rules.find(([isIt]) => isIt(field, words))?.[1] ?? 'Sample value'
}
