import { backendClient } from '~/packages/db/backendClient'
import type { TaxRegion } from './taxRegions'

/** Keeps the choice, and makes the accounts of the region where there are none yet. Without one it is that of the company. */
export async function chooseTaxRegion(p_workspace_id: string, p_region?: TaxRegion): Promise<void> {
  await backendClient
    .rpc('ensure_default_chart_of_accounts', { p_workspace_id, ...(p_region && { p_region }) })
    .throwOnError()
}
