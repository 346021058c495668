import type { ContactFormField } from '~/packages/core/forms/contactForm'

export type Sender = { name?: string; email?: string; phone?: string }

const isName = ({ type, key, label }: ContactFormField) =>
  type === 'text' &&
  /(^|[\s_])(name|navn)($|[\s_])/i.test(`${key} ${label}`) &&
  !/company|business|firma|bedrift|product/i.test(`${key} ${label}`)

/** Who has filled in a form, as far as its fields ask for it. */
export function senderOf(fields: ContactFormField[], values: Record<string, string | boolean>): Sender {
  const typed = (field: ContactFormField | undefined) =>
    String((field && values[field.key]) || '')
      .trim()
      .slice(0, 200) || undefined
  const names = fields.filter(isName)
  const [first, last] = ['first', 'last'].map((part) => names.find(({ key }) => key.startsWith(`${part}_`)))
  const parts = first || last ? [typed(first), typed(last)] : [typed(names.find((field) => typed(field)))]
  const firstOf = (type: string) => typed(fields.find((field) => field.type === type && typed(field)))
  return {
    name: parts.filter(Boolean).join(' ') || undefined,
    email: firstOf('email')?.toLowerCase(),
    phone: firstOf('phone'),
  }
}
