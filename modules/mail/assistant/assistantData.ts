import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import type { EaAction } from './assistant'

const columns =
  'id, workspace_id, mailbox_id, kind, status, message_id, payload, applied_at, created_at, message:mail_messages(message_id_header, received_at)'

export const eaKeys = { settings: 'mailEa.settings', actions: 'mailEa.actions', runs: 'mailEa.runs' }

/** What the assistant of a mailbox may do, in a row at most: none where nobody has decided yet. */
export const settingsQuery = (mailboxId: string) =>
  backendQuery(
    [eaKeys.settings, mailboxId],
    () => backendClient.from('mail_ea_settings').select().eq('mailbox_id', mailboxId),
    { staleTime: 30_000 },
  )

type Settings = Database['public']['Tables']['mail_ea_settings']['Update']

export async function saveSettings(workspaceId: string, mailboxId: string, changes: Settings): Promise<void> {
  const row = { workspace_id: workspaceId, mailbox_id: mailboxId, ...changes }
  await backendClient.from('mail_ea_settings').upsert(row, { onConflict: 'mailbox_id' }).throwOnError()
}

const fortnight = 14 * 86_400_000

const newestMailFirst = (one: EaAction, other: EaAction) =>
  (other.message?.received_at ?? '').localeCompare(one.message?.received_at ?? '')

/** What waits for a decision, and what was done in the last two weeks and can be undone. */
export function actionsQuery(mailboxId: string) {
  return queryOptions({
    queryKey: [eaKeys.actions, mailboxId],
    queryFn: async ({ signal }): Promise<{ pending: EaAction[]; done: EaAction[] }> => {
      const actions = () => backendClient.from('mail_ea_actions').select(columns).eq('mailbox_id', mailboxId)
      const [pending, done] = await Promise.all([
        actions()
          .eq('status', 'proposed')
          .order('created_at', { ascending: false })
          .order('id')
          .limit(500)
          .abortSignal(signal)
          .throwOnError(),
        actions()
          .in('status', ['approved', 'executed'])
          .gte('applied_at', new Date(Date.now() - fortnight).toISOString())
          .order('applied_at', { ascending: false })
          .order('id')
          .limit(500)
          .abortSignal(signal)
          .throwOnError(),
      ])
      return { pending: pending.data.toSorted(newestMailFirst), done: done.data }
    },
    enabled: mailboxId !== '',
  })
}

/** The last reviews, the newest first. */
export const runsQuery = (mailboxId: string) =>
  backendQuery([eaKeys.runs, mailboxId], () =>
    backendClient
      .from('mail_ea_runs')
      .select('id, status, proposed, created_at, finished_at')
      .eq('mailbox_id', mailboxId)
      .order('created_at', { ascending: false })
      .limit(5),
  )

/** Approves or rejects any number of proposals in one request. Answers those that could not be applied, with the reason. */
export async function decide(ids: string[], isApproved: boolean) {
  const asked = { p_ids: ids, p_is_approved: isApproved }
  return (await backendClient.rpc('decide_mail_proposals', asked).throwOnError()).data
}

/** Takes back what was applied. Answers what stays as people have changed it since. */
export const undo = async (ids: string[]) =>
  (await backendClient.rpc('undo_mail_proposals', { p_ids: ids }).throwOnError()).data

export const blockSender = async (id: string) => backendClient.rpc('block_proposed_sender', { p_id: id }).throwOnError()

/** The draft that somebody has begun as an answer to a message, if any. */
export async function findBegunAnswer(mailboxId: string, header: string): Promise<string | undefined> {
  const drafts = backendClient.from('mail_messages').select('id').eq('mailbox_id', mailboxId).eq('is_draft', true)
  const { data } = await drafts
    .eq('in_reply_to', header)
    .eq('folder', 'drafts')
    .order('updated_at', { ascending: false })
    .limit(1)
    .throwOnError()
  return data[0]?.id
}
