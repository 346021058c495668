/*
 * Reads and fills the list of people that one user calls in turn within one workspace. Rows come
 * back in order of position, and their state is not stored as such but worked out from the skip
 * mark and the linked call. The same rule decides whether a new list adds to the old one or
 * replaces it.
 */
import { queryOptions } from '@tanstack/react-query'
import type { CallTarget } from '~/modules/phones/services/calls/askedCall'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'

export type DialQueueStatus = 'pending' | 'dialing' | 'connected' | 'completed' | 'skipped' | 'failed'

/** The list of people whom somebody calls one after the other. It waits for them until it is done, on whatever day. */
export const dialQueueQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['dial-queue', workspaceId, userId],
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from('dial_queues')
        .select(
          'id, position, name, phone, contact_id, call_id, is_skipped, call:hub_communication_logs(status), contact:hub_contacts(country)',
        )
        .eq('workspace_id', workspaceId)
        .eq('user_id', userId)
        .order('position')
        .order('id')
      return (await rememberShown(['dial-queue'], found).abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '' && userId !== '',
  })

export type QueuedCall = AnswerOf<typeof dialQueueQuery>[number]

export function dialQueueStatus({ call_id, is_skipped, call }: QueuedCall): DialQueueStatus {
  // The order matters: a skipped entry stays skipped even if it has a call, and one without a call
  // still waits.
  if (is_skipped) return 'skipped'
  if (!call_id) return 'pending'
  // An entry whose call has no status to read counts as completed, so it does not wait again. A
  // status named nowhere below, such as "busy", counts as failed.
  const status = call?.status ?? 'completed'
  if (status === 'ringing' || status === 'queued') return 'dialing'
  if (status === 'in-progress' || status === 'connected') return 'connected'
  return ['completed', 'answered', 'voicemail_left'].includes(status) ? 'completed' : 'failed'
}

export const isWaiting = (entry: QueuedCall): boolean => dialQueueStatus(entry) === 'pending'

/**
 * The row's id travels along as queuedId, so that a call can be traced back to its place in the
 * list.
 */
export const targetOf = ({ id, name, phone, contact_id, contact }: QueuedCall): CallTarget => ({
  phone,
  name: name ?? undefined,
  contactId: contact_id,
  country: contact?.country,
  queuedId: id,
})

/** Begins a list, or adds to the one that is not done yet. */
export async function queueCalls(workspaceId: string, userId: string, list: CallTarget[], former: QueuedCall[]) {
  const goesOn = former.some(isWaiting)
  // Nobody waits any more, so the finished rows make room. The filter removes just called or
  // skipped rows; one that began to wait after former was read survives.
  if (!goesOn && former.length > 0) {
    const own = backendClient.from('dial_queues').delete().eq('workspace_id', workspaceId).eq('user_id', userId)
    await own.or('call_id.not.is.null,is_skipped.is.true').throwOnError()
  }
  const waiting = goesOn ? former : []
  // A contact who still waits is not queued twice, but one already called may be added again.
  // Entries without a contact are always taken, as there is no id to compare.
  const isNew = ({ contactId }: CallTarget) =>
    !contactId || !waiting.some((entry) => entry.contact_id === contactId && isWaiting(entry))
  // New rows follow the highest position in use: 0, 1 and 4 give 5. With no former rows the -1
  // makes the list start at 0, where Math.max of nothing would be -Infinity.
  const start = Math.max(-1, ...waiting.map(({ position }) => position)) + 1
  const rows = list.filter(isNew).map(({ name, phone, contactId }, index) => ({
    workspace_id: workspaceId,
    user_id: userId,
    position: start + index,
    name: name ?? null,
    phone,
    contact_id: contactId ?? null,
  }))
  if (rows.length > 0) await backendClient.from('dial_queues').insert(rows).throwOnError()
}
