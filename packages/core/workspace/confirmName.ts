/** Signs that keyboards write in several ways, and any blanks, as the simplest of them. */
export const normalizeConfirmName = (text: string): string =>
  text
    .replaceAll(/[\u2018\u2019\u02BC\u2032\u00B4`]/g, "'")
    .replaceAll(/[\u201C\u201D\u2033]/g, '"')
    .replaceAll(/\s+/g, ' ')
    .trim()

/** Whether somebody has typed the name of a thing, before it is deleted for good. */
export function confirmNameMatches(typed: string, name: string): boolean {
  const text = normalizeConfirmName(typed)
  return text !== '' && text === normalizeConfirmName(name)
}
