import type { Venue } from '~/modules/retail/services/venue'

type Place = Pick<Venue, 'slug'>

/** Where guests find the venue, and what its codes lead to. */
export const orderAddress = ({ slug }: Place, table?: string): string =>
  `${location.origin}/order/${slug}${table ? `?table=${encodeURIComponent(table)}` : ''}`
export const boardAddress = ({ slug }: Place): string => `${location.origin}/order/${slug}/tv`
export const bookingAddress = ({ slug }: Place): string => `${location.origin}/book/${slug}`
export const queueAddress = ({ slug }: Place): string => `${location.origin}/queue/${slug}`
