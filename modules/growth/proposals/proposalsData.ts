import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import type { Database } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { criteriaOf } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { requireChanged } from '~/shared/records/requireChanged'
import { proposalList, signingProgress } from './proposals'

/** Everything that shows proposals. */
export const proposalQueries = ['proposals', 'proposal-counts', 'proposals-signing-status', 'record-tab-count']

const customer = 'company:hub_companies(id, name, logo_url), contact:hub_contacts(id, full_name, email)'
const listed = `id, title, status, total, currency, valid_until, sent_at, created_at, created_by, deal_id, ${customer}`

export const proposalsPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery('proposals', workspaceId, state, () => {
    const wanted = {
      p_workspace_id: workspaceId,
      p_search: state.search,
      p_criteria: JSON.stringify(criteriaOf(proposalList.filters, state.filters)),
    }
    const found = backendClient.rpc('filter_proposals', wanted, { get: true, count: 'exact' }).select(listed)
    return inOrder(found, state.sort)
  })

export type ListedProposal = AnswerOf<typeof proposalsPageQuery>['data'][number]

export const proposalCountsQuery = (workspaceId: string) =>
  backendQuery(['proposal-counts', workspaceId], () =>
    backendClient.rpc('count_proposals', { p_workspace_id: workspaceId }),
  )

/** The proposals of one deal, the newest first. */
export const dealProposalsQuery = (workspaceId: string, dealId: string) =>
  backendQuery(['proposals', workspaceId, 'of deal', dealId], () =>
    backendClient
      .from('hub_proposals')
      .select(listed)
      .eq('deal_id', dealId)
      .order('created_at', { ascending: false })
      .limit(100),
  )

export async function countProposalsOfDeal(dealId: string): Promise<number> {
  const counted = backendClient.from('hub_proposals').select('id', { count: 'exact', head: true }).eq('deal_id', dealId)
  return (await counted.throwOnError()).count ?? 0
}

/** How far the signing of each proposal has come that was sent for signature. */
export const signingStatusQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['proposals-signing-status', workspaceId],
    queryFn: async () =>
      signingProgress(
        await fetchAllRows(() =>
          backendClient
            .from('inkvalor_envelopes')
            .select('id, status, metadata, signers:inkvalor_envelope_signers(status, recipient_type)')
            .eq('tenant_id', workspaceId)
            .eq('metadata->>source_type', 'proposal')
            .order('created_at')
            .order('id'),
        ),
      ),
    enabled: workspaceId !== '',
  })

export const proposalQuery = (workspaceId: string, id: string) =>
  recordQuery('proposals', workspaceId, id, () =>
    backendClient.from('hub_proposals').select(
      `id, title, status, language, html_content, page_html, document_type, currency, notes, terms, template_id, entity_id, deal_id, tax_rate,
         discount_rate, discount_amount, total, valid_until, items, sent_at, created_at, created_by, deal:hub_deals(id, name),
         quote:quotes(id, quote_number), ${customer}`,
    ),
  )

export type WholeProposal = AnswerOf<typeof proposalQuery>

/** A quote as it is sent; none for one that is gone. */
export const quoteToSendQuery = (workspaceId: string, id: string) =>
  backendQuery(
    ['quotes', workspaceId, 'to send', id],
    () =>
      backendClient
        .from('quotes')
        .select(
          'id, quote_number, status, updated_at, company:hub_companies(email), contact:hub_contacts(id, full_name, email, preferred_language)',
        )
        .eq('id', id),
    { staleTime: 0 },
  )

export type QuoteToSend = AnswerOf<typeof quoteToSendQuery>[number]

/** The proposals by which a quote went to its customer, the latest first. */
export const offersOfQuoteQuery = (quoteId: string) =>
  backendQuery(['proposals', 'of quote', quoteId], () =>
    backendClient
      .from('hub_proposals')
      .select('id')
      .eq('quote_id', quoteId)
      .not('sent_at', 'is', null)
      .order('created_at', { ascending: false })
      .limit(20),
  )

/** Writes a quote, as it was read at that moment, into the proposal by which it is sent. Answers the id of that. */
export async function offerQuote(p_quote_id: string, p_updated_at: string): Promise<string> {
  return (await backendClient.rpc('offer_quote', { p_quote_id, p_updated_at }).throwOnError()).data
}

/** What became of a proposal, the latest first. */
export const proposalEventsQuery = (id: string) =>
  queryOptions({
    queryKey: ['proposals', 'events', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_proposal_events')
        .select(
          `id, kind, person_name, person_title, email, created_at, created_by, to:details->to, reason:details->>reason,
           signature_type:details->>signature_type, signature_data:details->>signature_data`,
        )
        .eq('proposal_id', id)
        .neq('kind', 'asked_for_proof')
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

export type ProposalEvent = AnswerOf<typeof proposalEventsQuery>[number]

export type ProposalFields = Partial<Database['public']['Tables']['hub_proposals']['Insert']>

/** Stores a draft. Repeated with the same id it brings that one up to date, so a lost answer may be asked for again. */
export async function keepDraft(workspaceId: string, id: string, fields: ProposalFields & { title: string }) {
  const row = { ...fields, id, workspace_id: workspaceId }
  const stored = backendClient.from('hub_proposals').upsert(row).select('id')
  requireChanged((await stored.throwOnError()).data)
}

/** Changes what is given, and nothing else. */
export const updateProposal = (id: string, fields: ProposalFields): Promise<void> =>
  changeRow('hub_proposals', id, fields)

export const deleteProposal = (id: string): Promise<void> => deleteRow('hub_proposals', id)

export type Signer = { name: string; email: string }

export type Sending = {
  id: string
  /** The page as the customer will read it. */
  html: string
  /** Of the page and its mails. */
  language: string
  personalMessage?: string
  additionalRecipients?: string[]
  signers?: Signer[]
}

/** Sends a stored draft. One that went out already is not sent again. */
export const sendProposal = (sending: Sending) => callFunction('send-proposal', sending)
