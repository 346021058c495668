const characters: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

/** Plain text as it stands in markup, also within an attribute. */
export const escapeMarkup = (text: string): string =>
  text.replace(/[&<>"']/g, (character) => characters[character] ?? '')

/** An address as CSS takes it: quoted, so that brackets and spaces in it end nothing. */
export const cssUrl = (address: string): string =>
  `url("${address.replace(/[\\"\n\r]/g, (sign) => encodeURIComponent(sign))}")`
