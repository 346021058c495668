import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { requireChanged } from '~/shared/records/requireChanged'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { favouritesOnly, groupOf, type MailContactChanges, type MailContactRow } from './mailContacts'

const columns =
  'id, workspace_id, created_by, created_at, updated_at, name, email, avatar, company, phone, notes, favorite, groups, job_title, address, birthday, source, last_contacted, is_private, crm_contact_id'

const allContacts = (workspaceId: string) =>
  backendClient.from('mail_contacts').select(columns).eq('workspace_id', workspaceId)

export const mailContactsPageQuery = (workspaceId: string, state: ListState, userId: string) =>
  listPageQuery('mail-contacts', workspaceId, state, () => {
    let found = allContacts(workspaceId)
    const part = state.filters.in?.[0]
    const group = groupOf(part)
    // The stars of a shared contact are those of its owner.
    if (part === favouritesOnly) found = found.eq('favorite', true).eq('created_by', userId)
    if (group) found = found.contains('groups', [group])
    const words = buildSearchFilter(state.search, { columns: ['search_text'] })
    if (words) found = found.or(words)
    return inOrder(found, state.sort)
  })

export const mailContactQuery = (workspaceId: string, id: string) =>
  recordQuery('mail-contacts', workspaceId, id, () => backendClient.from('mail_contacts').select(columns))

/** The groups, and how many contacts there are in all and among the favourites. */
export const mailContactGroupsQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['mail-contact-groups', workspaceId],
    queryFn: async ({ signal }) => {
      const count = () =>
        backendClient
          .from('mail_contacts')
          .select('id', { count: 'exact', head: true })
          .eq('workspace_id', workspaceId)
          .abortSignal(signal)
      const asked = { p_workspace_id: workspaceId }
      const [groups, all, favourites] = await Promise.all([
        backendClient.rpc('mail_contact_groups', asked, { get: true }).abortSignal(signal).throwOnError(),
        count().throwOnError(),
        count().eq('favorite', true).eq('created_by', userId).throwOnError(),
      ])
      return { groups: groups.data, all: all.count ?? 0, favourites: favourites.count ?? 0 }
    },
  })

/** All that the person sees, or those with these ids, for a file. */
export async function readContacts(workspaceId: string, ids?: string[]): Promise<MailContactRow[]> {
  const all = await fetchAllRows(() => allContacts(workspaceId).order('name').order('id'))
  return ids ? all.filter(({ id }) => ids.includes(id)) : all
}

/** The contacts that have one of these addresses. */
export async function contactsOf(workspaceId: string, emails: string[]) {
  if (emails.length === 0) return []
  const asked = { p_workspace_id: workspaceId, p_emails: emails }
  return fetchAllRows(() =>
    backendClient
      .rpc('mail_contacts_of', asked)
      .select('id, created_by, name, email, company, last_contacted')
      .order('id'),
  )
}

export type NewMailContact = MailContactChanges & { id: string; email: string }

/** Adds contacts, all or none; whoever is there already stays as they are. Answers the new ones. */
export async function addContacts(workspace_id: string, contacts: NewMailContact[]): Promise<{ id: string }[]> {
  const rows = contacts.map((contact) => ({ ...contact, workspace_id }))
  const once = { onConflict: 'workspace_id,created_by,email', ignoreDuplicates: true }
  return (await backendClient.from('mail_contacts').upsert(rows, once).select('id').throwOnError()).data
}

export async function changeContacts(ids: string[], changes: MailContactChanges): Promise<void> {
  const changed = backendClient.from('mail_contacts').update(changes).in('id', ids)
  requireChanged((await changed.select('id').throwOnError()).data)
}

/** Puts contacts into a group, or takes them out. */
export async function groupContacts(ids: string[], group: string, isIn: boolean): Promise<void> {
  const asked = { p_ids: ids, p_group: group, p_is_in: isIn }
  const { data } = await backendClient.rpc('group_mail_contacts', asked).throwOnError()
  if (data === 0) throw new Error('None of these contacts can be changed')
}

/** Answers what is gone, so that it can come back. */
export async function deleteContacts(ids: string[]): Promise<MailContactRow[]> {
  const gone = backendClient.from('mail_contacts').delete().in('id', ids)
  return requireChanged<MailContactRow>((await gone.select(columns).throwOnError()).data)
}

/** Who writes to whom in the latest mail of these mailboxes. */
export const correspondenceQuery = (mailboxIds: string[]) =>
  queryOptions({
    queryKey: ['mail-correspondence', mailboxIds],
    queryFn: async ({ signal }) => {
      const latestIn = async (p_mailbox_id: string) => {
        const asked = backendClient.rpc('latest_correspondence', { p_mailbox_id }, { get: true })
        return (await asked.abortSignal(signal).throwOnError()).data
      }
      return (await Promise.all(mailboxIds.map(latestIn))).flat()
    },
    staleTime: 60_000,
  })

export type Enrichment = { id: string; name?: string; company?: string | null; last_contacted?: string | null }

/** Fills in what is still empty. Answers how many contacts have learned something. */
export const enrichContacts = async (changes: Enrichment[]): Promise<number> =>
  (await backendClient.rpc('enrich_mail_contacts', { p_changes: changes }).throwOnError()).data
