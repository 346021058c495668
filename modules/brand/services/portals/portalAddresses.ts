import { plainLetters } from '~/packages/core/languages/plainLetters'

export const portalPath = (slug: string) => `/p/portal/${encodeURIComponent(slug)}`

/** Where customers find a shop. */
export const shopPath = (slug: string) => `/brand/portals/shop/${encodeURIComponent(slug)}`

/** A name as it can stand in an address: "Press kit" as `press-kit`. */
export const slugOfName = (name: string): string =>
  plainLetters(name)
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '')
