/** Part of an address as it is meant. Half a link may end within a sign, and stays as it is. */
export function unescaped(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
