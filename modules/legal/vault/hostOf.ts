/** "havn.example" for an address there; nothing for a text that is none. */
export function hostOf(url: string | undefined): string {
  const address = url?.trim() ?? ''
  if (!address) return ''
  try {
    return new URL(/^[a-z][a-z0-9+.-]*:/i.test(address) ? address : `https://${address}`).hostname
  } catch {
    return ''
  }
}
