import { infiniteQueryOptions, onlineManager, type QueryClient, queryOptions } from '@tanstack/react-query'
import { keepForOffline, writeSnapshot } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import type { MailChanges, MailCounts, MailRow } from './mail'

const pageSize = 50
const week = 7 * 86_400_000

export type MailPage = { rows: MailRow[]; next?: { time: string; id: string } }
export type MailList = { pages: MailPage[]; pageParams: unknown[] }

async function readPage(
  mailboxId: string,
  view: string,
  query: string,
  after: MailPage['next'],
  signal?: AbortSignal,
  isWithin = false,
): Promise<MailPage> {
  const asked = {
    p_mailbox_id: mailboxId,
    p_view: view,
    p_query: query,
    p_before: after?.time,
    p_before_id: after?.id,
    p_limit: pageSize,
    p_only_here: isWithin,
  }
  let request = backendClient.rpc('list_mail', asked)
  if (signal) request = request.abortSignal(signal)
  const { data } = await request.throwOnError()
  const rows = data as unknown as MailRow[]
  const last = rows.at(-1)
  // Archived rows leave the page, and take nothing along of where it goes on.
  return { rows, next: last && rows.length === pageSize ? { time: last.received_at, id: last.id } : undefined }
}

/** A list of a mailbox, or what a search finds in it. */
export function mailListQuery(mailboxId: string, view: string, query = '', isWithin = false) {
  return infiniteQueryOptions({
    queryKey: ['mail-list', mailboxId, view, query, ...(isWithin ? ['within'] : [])] as const,
    queryFn: async ({ pageParam, queryKey, signal }) => {
      const page = await readPage(mailboxId, view, query, pageParam, signal, isWithin)
      if (!pageParam && !query) {
        const data: MailList = { pages: [page], pageParams: [undefined] }
        const snapshot = { id: `mail-list:${mailboxId}:${view}`, queryKey, data, maxAge: week }
        void writeSnapshot(snapshot).catch(() => undefined)
      }
      return page
    },
    initialPageParam: undefined as MailPage['next'],
    getNextPageParam: ({ next }) => next,
  })
}

export const readFirstPage = (mailboxId: string, view: string) => readPage(mailboxId, view, '', undefined)

export function mailCountsQuery(mailboxId: string) {
  return queryOptions({
    queryKey: ['mail-counts', mailboxId],
    queryFn: ({ queryKey, signal }) => {
      const read = async () => {
        const { data } = await backendClient
          .rpc('mail_folder_summary', { p_mailbox_id: mailboxId })
          .abortSignal(signal)
          .throwOnError()
        return data as MailCounts
      }
      return keepForOffline(`mail-counts:${mailboxId}`, queryKey, read())
    },
  })
}

async function readBody(messageId: string) {
  const row = backendClient.from('mail_messages').select('id, body_html, body_text, headers').eq('id', messageId)
  return (await row.single().throwOnError()).data
}

/** What a message says. That never changes. */
export function bodyQuery(messageId: string) {
  return queryOptions({
    queryKey: ['mail-body', messageId],
    queryFn: ({ queryKey }) => keepForOffline(`mail-body:${messageId}`, queryKey, readBody(messageId)),
    staleTime: Infinity,
  })
}

/**
 * What is quoted of a message. Without a connection an answer begins without what this page hasn't read yet: asking for it would
 * last until there is one.
 */
export async function readToQuote(queryClient: QueryClient, messageId: string) {
  const query = bodyQuery(messageId)
  if (!onlineManager.isOnline()) return queryClient.getQueryData(query.queryKey)
  return queryClient.ensureQueryData(query).catch(() => undefined)
}

/** Further addresses of a mailbox. */
export const mailboxAliasesQuery = (mailboxId: string) =>
  backendQuery(['mail-mailboxes', 'aliases', mailboxId], () =>
    backendClient.from('mail_aliases').select('email_address').eq('mailbox_id', mailboxId),
  )

/** Changes any number of messages in one request. Answers what stood there before, for Undo. */
export async function changeMail(ids: string[], changes: MailChanges, isWhole = true) {
  const asked = { p_ids: ids, p_changes: changes, p_whole: isWhole }
  const { data } = await backendClient.rpc('change_mail', asked).throwOnError()
  // What is gone, or waits to be sent, stays as it is.
  if (Array.isArray(data) && data.length === 0) throw new Error('None of these messages can be changed')
  return data
}

/** Deletes these messages for good, or all in the folder, however many years they are from. */
export async function purgeMail(mailboxId: string, folder: string, ids?: string[]): Promise<void> {
  const asked = { p_mailbox_id: mailboxId, p_folder: folder, p_ids: ids }
  const purgeSome = () => backendClient.rpc('purge_mail', asked).throwOnError()
  // oxlint-disable-next-line no-await-in-loop -- the server deletes as many at once as others can wait for
  while ((await purgeSome()).data === 5000);
}

/** Another time for a scheduled mail; without one it is called off, and a draft again. False: it has gone out by now. */
export const rescheduleMail = async (id: string, at?: Date) =>
  (await backendClient.rpc('reschedule_mail', { p_id: id, p_at: at?.toISOString() }).throwOnError()).data

export const retryMail = async (id: string) => backendClient.rpc('retry_mail', { p_id: id }).throwOnError()

type NewFolder = { id: string; workspace_id: string; mailbox_id: string; kind: string; name: string } & {
  color?: string
  parent_id?: string | null
}
export const addFolder = async (folder: NewFolder) => backendClient.from('mail_folders').insert(folder).throwOnError()
export const changeFolder = (id: string, changes: { name?: string; color?: string; parent_id?: string | null }) =>
  changeRow('mail_folders', id, changes)
export const deleteFolder = (id: string) => deleteRow('mail_folders', id)

/** From whom pictures load at once. */
export function pictureSendersQuery(userId: string) {
  return queryOptions({
    queryKey: ['mail-picture-senders', userId],
    queryFn: async () => {
      const rows = backendClient.from('mail_user_prefs').select('picture_senders').eq('user_id', userId)
      return (await rows.is('workspace_id', null).maybeSingle().throwOnError()).data?.picture_senders ?? []
    },
    staleTime: Infinity,
  })
}
export const keepPictureSenders = async (userId: string, senders: string[]) =>
  backendClient
    .from('mail_user_prefs')
    .upsert({ user_id: userId, workspace_id: null, picture_senders: senders }, { onConflict: 'workspace_id,user_id' })
    .throwOnError()
