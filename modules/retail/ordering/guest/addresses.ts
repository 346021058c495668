import type { GuestMenu } from '~/packages/core/ordering/guestVenue'

type Place = Pick<GuestMenu, 'slug' | 'table'>

const at = ({ table }: Place) => (table ? `?table=${encodeURIComponent(table.number)}` : '')

export const menuAddressOf = (place: Place) => `/order/${place.slug}${at(place)}`
export const checkoutAddressOf = (place: Place) => `/order/${place.slug}/checkout${at(place)}`
export const trackAddressOf = (slug: string, key: string) => `/order/${slug}/track/${key}`
