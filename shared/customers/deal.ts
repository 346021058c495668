import type { Database } from '~/packages/db/database.types'

/** A chance to sell something. */
export type Deal = Database['public']['Tables']['hub_deals']['Row']

export const dealAddress = (id: string) => `/customers/deals/${id}`

/** What a deal begins with. */
export const newDeal = { name: '', value: 0, currency: 'USD', stage: 'lead', probability: 0 }
