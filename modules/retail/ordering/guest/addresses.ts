import { isStoreEmbed, readStoreEmbed } from '~/packages/core/hosts/storeEmbed'
import type { GuestMenu } from '~/packages/core/ordering/guestVenue'

type Place = Pick<GuestMenu, 'slug' | 'table'>

/** How the store is to look where it stands within another website. */
export const embedHere = () => (isStoreEmbed(location.pathname) ? readStoreEmbed(location.search) : undefined)

/** Only what lies below "embed" may be framed, and each page there looks like the first. */
function addressOf(slug: string, page: string, search = ''): string {
  return embedHere() ? `/order/${slug}/embed${page}${location.search}` : `/order/${slug}${page}${search}`
}
const at = ({ table }: Place) => (table ? `?table=${encodeURIComponent(table.number)}` : '')

export const menuAddressOf = (place: Place) => addressOf(place.slug, '', at(place))
export const checkoutAddressOf = (place: Place) => addressOf(place.slug, '/checkout', at(place))
export const trackAddressOf = (slug: string, key: string) => addressOf(slug, `/track/${key}`)

/** Whoever sets the store up looks at it in a frame of that page, which has to stay. */
export function isShownInOwnPage(): boolean {
  try {
    return window.top !== window && window.top?.location.origin === location.origin
  } catch {
    return false
  }
}
