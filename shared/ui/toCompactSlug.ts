/** The letters and digits of a text, for an address or the name of a place in a page. */
export const toCompactSlug = (text: string): string =>
  text
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '')
    .slice(0, 30)
