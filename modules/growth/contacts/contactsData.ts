import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { backendQuery } from '~/packages/db/backendQuery'
import { plainLiteral } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { readListPage } from '~/shared/records/listPageQuery'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { countStates } from '~/shared/records/states'
import { contactName } from '~/shared/customers/contact'
import { contactStatuses, type ContactStatusCounts } from '~/modules/growth/services/contactList'

const searchLimit = 100

const listed =
  'id, first_name, last_name, email, phone, mobile, country, job_title, lead_status, avatar_url, owner_id, last_activity_at, company:hub_companies(id, name, logo_url)'

export type ListedContact = Awaited<ReturnType<typeof searchContacts>>['data'][number]
/** By the number that is called; undefined without one. */
export function contactToCall(contact: ListedContact) {
  const phone = contact.phone || contact.mobile
  return phone ? { phone, name: contactName(contact), contactId: contact.id, country: contact.country } : undefined
}

export type ContactListPage = ListPage<ListedContact>

/** One page of the list. A search looks through all contacts, whatever the filters say. */
export function contactsPageQuery(workspaceId: string, { search, filters, sort, page }: ListState) {
  const shown = search ? { search, sort } : { filters, sort, page }
  return queryOptions({
    queryKey: ['contacts-paginated', workspaceId, shown],
    queryFn: ({ signal }): Promise<ContactListPage> =>
      search
        ? searchContacts(workspaceId, search, sort, signal)
        : readPage(workspaceId, { filters, sort, page }, signal),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}

async function searchContacts(workspaceId: string, search: string, sort: string, signal: AbortSignal) {
  let found = backendClient.from('hub_contacts').select(listed).eq('workspace_id', workspaceId).is('deleted_at', null)
  for (const word of search.split(/\s+/)) found = found.ilike('search_text', `%${plainLiteral(word)}%`)
  const { data } = await rememberShown(['contacts-paginated'], found)
    .order(...orderBy(sort))
    .order('id')
    .limit(searchLimit)
    .abortSignal(signal)
    .throwOnError()
  return { data, totalCount: data.length, totalCountIsExact: true, isCut: data.length === searchLimit }
}

async function readPage(
  workspaceId: string,
  { filters, sort, page }: Pick<ListState, 'filters' | 'sort' | 'page'>,
  signal: AbortSignal,
) {
  const conditions = { p_workspace_id: workspaceId, p_criteria: JSON.stringify(filters) }
  const found = backendClient.rpc('filter_contacts', conditions, { get: true }).select(listed)
  return readListPage(rememberShown(['contacts-paginated'], found), { sort, page }, signal)
}

export function contactCountsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['contacts-status-counts', workspaceId],
    queryFn: ({ signal }): Promise<ContactStatusCounts> =>
      countStates(contactStatuses, async (status) => {
        let counted = backendClient
          .from('hub_contacts')
          .select('id', { count: 'exact', head: true })
          .eq('workspace_id', workspaceId)
          .is('deleted_at', null)
        if (status === 'new') counted = counted.or('lead_status.is.null,lead_status.eq.,lead_status.eq.new')
        else if (status) counted = counted.eq('lead_status', status)
        const { count } = await counted.abortSignal(signal).throwOnError()
        return count ?? 0
      }),
    enabled: workspaceId !== '',
  })
}

/** Everything about one contact; null where there is none, or none for this person. */
export const contactQuery = (workspaceId: string, id: string) => ({
  ...recordQuery('contacts', workspaceId, id, () =>
    backendClient
      .from('hub_contacts')
      .select('*, company:hub_companies(id, name, logo_url), deals:hub_deals(count)')
      .is('deleted_at', null)
      .is('deals.deleted_at', null),
  ),
  // On the way to the next one the page stands still.
  placeholderData: keepPreviousData,
})

export type WholeContact = AnswerOf<typeof contactQuery>

/** What hangs on contacts that are about to be deleted: deals stay, and activities go that belong to nothing else. */
export function contactTiesQuery(ids: string[], emails: string[]) {
  return queryOptions({
    queryKey: ['contact-ties', ids],
    queryFn: async ({ signal }) => {
      const exact = { count: 'exact', head: true } as const
      const own = backendClient.from('hub_crm_activities').select('id', exact).in('contact_id', ids)
      const calls = backendClient.from('hub_communication_logs').select('id', exact).in('contact_id', ids)
      const planned = backendClient.from('hub_tasks').select('id', exact).in('related_contact_id', ids)
      const companies = backendClient.from('hub_companies').select('name').in('email', emails).is('deleted_at', null)
      // As far as the person may see them.
      const recorded = backendClient.from('notetaker_transcriptions').select('id', exact).in('contact_id', ids)
      const [deals, activities, talks, billed, called, tasks] = await Promise.all([
        backendClient.from('hub_deals').select('id', exact).in('contact_id', ids).abortSignal(signal).throwOnError(),
        own.is('deal_id', null).is('company_id', null).abortSignal(signal).throwOnError(),
        recorded.abortSignal(signal).throwOnError(),
        emails.length > 0 ? companies.limit(20).abortSignal(signal).throwOnError() : { data: [] },
        calls.is('deal_id', null).is('company_id', null).abortSignal(signal).throwOnError(),
        planned
          .is('related_deal_id', null)
          .is('related_company_id', null)
          .is('project_id', null)
          .abortSignal(signal)
          .throwOnError(),
      ])
      return {
        deals: deals.count ?? 0,
        activities: (activities.count ?? 0) + (called.count ?? 0),
        tasks: tasks.count ?? 0,
        talks: talks.count ?? 0,
        /** Under their own address. */
        companies: billed.data.map(({ name }) => name),
      }
    },
    gcTime: 0,
  })
}

/** What goes on naming contacts until it has ended, and until when that is, where it is known. */
export const openTiesQuery = (ids: string[]) =>
  backendQuery(['contact-ties', 'open', ids.join()], () => backendClient.rpc('open_ties_of_contacts', { p_ids: ids }))
export type OpenTie = AnswerOf<typeof openTiesQuery>[number]

/** The people of a company, those who were last heard of first. */
export function companyContactsQuery(workspaceId: string, companyId: string) {
  return backendQuery(['contacts', workspaceId, 'of company', companyId], () =>
    backendClient
      .from('hub_contacts')
      .select('id, first_name, last_name, email, phone, mobile, job_title, avatar_url')
      .eq('workspace_id', workspaceId)
      .eq('company_id', companyId)
      .is('deleted_at', null)
      .order('last_activity_at', { ascending: false, nullsFirst: false })
      .limit(20),
  )
}

/** Which mails to many a contact wants, since when, and why they left. */
export const mailWishesQuery = (contactId: string) =>
  backendQuery(['contacts', 'mail-wishes', contactId], () =>
    backendClient.rpc('contact_mail_wishes', { p_contact_id: contactId }),
  )

/** For good. Invoices go on naming their customers. */
export const eraseContacts = async (ids: string[]) =>
  (await backendClient.rpc('erase_contacts', { p_ids: ids }).throwOnError()).data
