import { queryOptions } from '@tanstack/react-query'
import { comma } from '~/packages/core/languages/comma'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'

/** Who was invited to a portal, or as a customer to a shop. */
export type InvitationTable = 'portal_invitations' | 'sales_portal_invitations'

/** Mails personal links to a portal, and gives back the addresses that were refused, each with the reason. */
export async function invitePeople(portalId: string, emails: string[]): Promise<{ email: string; reason: string }[]> {
  const answers = await Promise.allSettled(
    emails.map((email) => callFunction('portal-send-invitation', { portalId, email })),
  )
  return answers.flatMap((answer, index) => {
    if (answer.status === 'fulfilled') return []
    const reason = answer.reason instanceof Error ? answer.reason.message : ''
    return [{ email: emails[index]!, reason }]
  })
}

/** One news of invitations takes the place of the one before. */
export const invitationNews = 'portal-invitations'

export function tellNotInvited(refused: { email: string; reason: string }[]): void {
  const emails = refused.map(({ email }) => email).join(comma())
  const title = translations.t('portals:portal.notInvited', 'Not invited: {{emails}}', { emails })
  showToast({ id: invitationNews, kind: 'error', title, text: refused[0]?.reason })
}

export const invitationsKey = (portalId: string) => ['portal-invitations', portalId]

export const portalInvitationsQuery = (table: InvitationTable, portalId: string) =>
  queryOptions({
    queryKey: invitationsKey(portalId),
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from(table)
        .select('id, email, sent_at, opened_at')
        .eq('portal_id', portalId)
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
