import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { validCertificates } from '~/modules/legal/equity/equity'

const newest = { ascending: false }

export const myGrantsQuery = (workspaceId: string) =>
  backendQuery(['my-equity-grants', workspaceId], () =>
    backendClient.rpc('my_share_grants').select().eq('workspace_id', workspaceId).order('grant_date', newest),
  )
export type MyGrant = AnswerOf<typeof myGrantsQuery>[number]

export const myHoldingsQuery = (workspaceId: string) =>
  backendQuery(['my-holdings', workspaceId, 'classes'], () =>
    backendClient.rpc('my_class_holdings', { p_workspace_id: workspaceId }),
  )
export type MyHolding = AnswerOf<typeof myHoldingsQuery>[number]

export const nextVestingQuery = (grantId: string, today: string) =>
  backendQuery(['vesting-events', grantId, 'next', today], () =>
    backendClient
      .from('vesting_events')
      .select('vesting_date, shares_vesting')
      .eq('grant_id', grantId)
      .eq('status', 'scheduled')
      .gt('vesting_date', today)
      .order('vesting_date')
      .limit(1),
  )

/** Named by their holder: whoever sees the finances may read those of others, too. */
export const myCertificatesQuery = (workspaceId: string, holderIds: string[]) => ({
  ...backendQuery(['my-certificates', workspaceId, ...holderIds], () =>
    backendClient
      .from('share_certificates')
      .select()
      .in('stakeholder_id', holderIds)
      .in('status', validCertificates)
      .order('created_at', newest),
  ),
  enabled: holderIds.length > 0,
})
