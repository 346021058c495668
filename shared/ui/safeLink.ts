/** The address that a text leads to, as long as it is one of the web: whatever a link may run or open is left out. */
export function safeLink(text: string | null | undefined): string | undefined {
  const address = text?.trim()
  if (!address) return undefined
  if (/^https?:\/\/[^\s]+$/i.test(address)) return address
  return /^[^\s:/]+\.[^\s:]+$/.test(address) ? `https://${address}` : undefined
}

/** The same, or what writes to a mailbox or calls a number. */
export const safeLinkOrContact = (text: string | null | undefined): string | undefined =>
  text && /^(mailto|tel):/i.test(text) ? text : safeLink(text)
