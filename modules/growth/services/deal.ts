import type { Database } from '~/packages/db/database.types'

/** A chance to sell something. */
export type Deal = Database['public']['Tables']['hub_deals']['Row']

export const dealAddress = (id: string) => `/customers/deals/${id}`
