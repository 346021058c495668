import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { Backend } from '~/backend/server/backend'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import type { AdAccess, AdNetwork, NetworkAccount } from './adNetwork'
import { googleAds } from './googleAds'
import { linkedinAds } from './linkedinAds'
import { metaAds } from './metaAds'
import { tiktokAds } from './tiktokAds'

export const adNetworks: Record<AdPlatform, AdNetwork> = {
  google: googleAds,
  meta: metaAds,
  linkedin: linkedinAds,
  tiktok: tiktokAds,
}

/** An account as it is stored here. */
export type AdAccountRow = NetworkAccount & {
  id: string
  workspace_id: string
  platform: AdPlatform
  connection_id: string | null
}

export const accountColumns =
  'a.id, a.workspace_id, a.platform, a.account_id, a.account_name, a.currency, a.manager_id, a.connection_id'

/** Leads to an account at its network. Check the person's right first. */
export async function accessTo(backend: Backend, account: AdAccountRow): Promise<AdAccess> {
  const connection = await connectionTo(backend, `${account.platform}-ads`, {
    workspaceId: account.workspace_id,
    id: account.connection_id,
  })
  return { connection, account }
}
