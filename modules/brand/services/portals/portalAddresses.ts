export const portalPath = (slug: string) => `/p/portal/${encodeURIComponent(slug)}`

/** Where customers find a shop. */
export const shopPath = (slug: string) => `/brand/portals/shop/${encodeURIComponent(slug)}`

/** A name as it can stand in an address: "Press kit" as `press-kit`. */
export const slugOfName = (name: string): string =>
  name
    .toLowerCase()
    .replaceAll('ø', 'o')
    .replaceAll('æ', 'ae')
    .replaceAll('ß', 'ss')
    .normalize('NFKD')
    .replaceAll(/[\u0300-\u036f]/g, '')
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '')
