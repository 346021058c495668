/** A mail to the legal contact, already written; nothing without the id of an order form. */
export function versionRequestMail(contact: string, typedId: string): string | undefined {
  const id = typedId.trim()
  if (!id) return undefined
  const subject = `MSA version request — Order Form ${id}`
  const body = [
    'Hi Zorvex Legal,',
    `Please send me the canonical version of the Master Software Agreement associated with Order Form ${id}.`,
    'Thanks.',
  ].join('\n\n')
  return `mailto:${contact}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`
}
