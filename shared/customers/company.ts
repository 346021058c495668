import type { Database } from '~/packages/db/database.types'

/** A customer, partner or supplier. */
export type Company = Database['public']['Tables']['hub_companies']['Row']

export const companyAddress = (id: string) => `/customers/companies/${id}`
