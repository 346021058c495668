import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { criteriaOf } from '~/shared/records/filters'
import { listPageQuery } from '~/shared/records/listPageQuery'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { requireChanged } from '~/shared/records/requireChanged'
import { quoteLists } from './quotes'

/** Everything that shows quotes. */
export const quoteQueries = ['quotes', 'quotes-totals']

const customer = 'company:hub_companies(id, name, logo_url), contact:hub_contacts(id, full_name, email)'
const listed = `id, quote_number, title, status, issue_date, expiry_date, total, currency, created_by, ${customer}`

type Wanted = {
  workspaceId: string
  today: string
  state: Pick<ListState, 'search' | 'filters'>
  seller: string | null
  currency?: string
}

const criteriaFor = ({ workspaceId, today, state, seller, currency }: Wanted) => ({
  p_workspace_id: workspaceId,
  p_today: today,
  p_search: state.search,
  p_criteria: JSON.stringify({
    ...criteriaOf(quoteLists.customers.filters, state.filters),
    ...(seller && { entity_id: [seller] }),
    ...(currency && { currency: [currency] }),
  }),
})

/** The quotes that meet the conditions of a list, in its order. */
export const findQuotes = (wanted: Wanted, sort: string) =>
  backendClient
    .rpc('filter_quotes', criteriaFor(wanted), { get: true, count: 'exact' })
    .select(listed)
    .order(...orderBy(sort))
    .order('id')

export const quotesPageQuery = (workspaceId: string, today: string, state: ListState, seller: string | null = null) =>
  listPageQuery('quotes', workspaceId, { ...state, today, seller }, () =>
    findQuotes({ workspaceId, today, state, seller }, state.sort),
  )

export type ListedQuote = AnswerOf<typeof quotesPageQuery>['data'][number]

/** How many quotes there are in each state, and what they come to. */
export function quoteSumsQuery(workspaceId: string, today: string, seller: string | null) {
  return backendQuery(['quotes-totals', workspaceId, today, seller], () => {
    const scope = { p_workspace_id: workspaceId, p_today: today, ...(seller && { p_entity_id: seller }) }
    return backendClient.rpc('get_quote_sums', scope)
  })
}

export const quoteQuery = (workspaceId: string, id: string) =>
  recordQuery('quotes', workspaceId, id, () =>
    backendClient.from('quotes').select(`*, ${customer}, deal:hub_deals(id, name)`),
  )

/** What was offered in a deal, the latest first. */
export const quotesOfDealQuery = (workspaceId: string, dealId: string) =>
  backendQuery(['quotes', workspaceId, 'of deal', dealId], () =>
    backendClient
      .from('quotes')
      .select('id, quote_number, status, expiry_date, total, currency')
      .match({ workspace_id: workspaceId, deal_id: dealId })
      .order('created_at', { ascending: false })
      .limit(20),
  )

export type WholeQuote = AnswerOf<typeof quoteQuery>

/** What the customers of a quote had accepted before it was changed, the latest first. */
export const quoteVersionsQuery = (quoteId: string) =>
  queryOptions({
    queryKey: ['quotes', 'versions', quoteId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('quote_versions')
        .select('id, accepted_at, created_at, document')
        .eq('quote_id', quoteId)
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ document, ...version }) => ({ ...version, document: jsonObject(document) }))
    },
  })

/** Leaves what was changed since the customer accepted it. */
export async function restoreAcceptedQuote(p_quote_id: string): Promise<void> {
  await backendClient.rpc('restore_accepted_quote', { p_quote_id }).throwOnError()
}

type QuoteFields = Partial<Database['public']['Tables']['quotes']['Insert']>

/** Repeated with the same id it changes nothing and answers false, so a lost answer may be asked for again. */
export async function insertQuote(workspaceId: string, id: string, fields: QuoteFields): Promise<boolean> {
  const row = { ...fields, id, workspace_id: workspaceId }
  const made = backendClient.from('quotes').upsert(row, { ignoreDuplicates: true })
  return (await made.select('id').throwOnError()).data.length > 0
}

/** Changes what is given, and nothing else. */
export const updateQuote = (id: string, fields: QuoteFields): Promise<void> => changeRow('quotes', id, fields)

/** Answers the quote as it is now: that is what was accepted. */
export async function acceptQuote(id: string) {
  const accepted = { status: 'accepted', accepted_at: new Date().toISOString() }
  const { data } = await backendClient.from('quotes').update(accepted).eq('id', id).select().throwOnError()
  return requireChanged(data)[0]
}

/** The draft that bills what was accepted last. */
export async function readDraftOfQuote(workspaceId: string, quoteId: string) {
  const { data } = await backendClient
    .from('invoices')
    .select('id, invoice_number')
    .match({ workspace_id: workspaceId, 'metadata->>source_quote_id': quoteId, status: 'draft' })
    .order('created_at', { ascending: false })
    .limit(1)
    .maybeSingle()
    .throwOnError()
  return data
}

export const deleteQuote = (id: string): Promise<void> => deleteRow('quotes', id)

/** Answers the invoice: the draft that there is or, with an id for it, another one. */
export async function convertQuote(id: string, invoiceId?: string): Promise<string> {
  const wish = { p_quote_id: id, ...(invoiceId && { p_invoice_id: invoiceId }) }
  return (await backendClient.rpc('convert_quote', wish).throwOnError()).data
}
