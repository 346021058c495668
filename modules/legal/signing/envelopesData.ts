import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { storedSigners, type ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { storedList } from '~/modules/legal/services/signing/storedList'
import type { EnvelopeField, EnvelopePage } from '~/packages/core/signing/envelopeFields'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery, backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import type { Database, Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { conditionsOf, literal, narrow } from '~/shared/records/filters'
import type { ListPage } from '~/shared/records/listPlace'
import { readListPage } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { requireChanged } from '~/shared/records/requireChanged'
import { envelopeList, statusesOf, type EnvelopeGroup } from './envelopeList'
import type { Recipient } from './recipients/parseRecipientsCsv'

export const pageSize = 50

/** Everything that shows envelopes. */
export const envelopeQueries = ['envelopes', 'envelope-counts', 'my-signings', 'record-tab-count']

/** Without what is written in them, which is heavy. */
const listed =
  `id, name, template_id, status, sent_at, expires_at, completed_at, scheduled_send_at, scheduled_timezone, is_bulk_send,
  created_by, created_at, signers:inkvalor_envelope_signers(id, name, status, recipient_type, order_index, place)` as const

/** A bulk envelope that went out to all is seen in those of its recipients. */
const shown = 'is_bulk_send.is.false,is_bulk_send.is.null,status.neq.sent,bulk_recipients.not.is.null'

async function readPage(workspaceId: string, { search, filters, sort, page }: ListState, signal: AbortSignal) {
  const { state: [group] = [], ...others } = filters
  let found = backendClient.from('inkvalor_envelopes').select(listed).eq('tenant_id', workspaceId).or(shown)
  if (group && group in statusesOf) found = found.in('status', statusesOf[group as EnvelopeGroup])
  if (search.trim()) found = found.ilike('name', `%${literal(search.trim())}%`)
  return readListPage(narrow(found, conditionsOf(envelopeList.filters, others)), { sort, page }, signal, pageSize)
}

export type ListedEnvelope = Awaited<ReturnType<typeof readPage>>['data'][number]

export const envelopesPageQuery = (workspaceId: string, state: ListState) =>
  queryOptions({
    queryKey: ['envelopes', workspaceId, state],
    queryFn: ({ signal }): Promise<ListPage<ListedEnvelope>> => readPage(workspaceId, state, signal),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

export const envelopeCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['envelope-counts', workspaceId],
    queryFn: async ({ signal }) => {
      const counted = backendClient.rpc('count_envelopes', { p_workspace_id: workspaceId })
      const { data } = await counted.abortSignal(signal).throwOnError()
      const count = (statuses: string[]) =>
        data.reduce((sum, row) => (statuses.includes(row.status) ? sum + row.envelope_count : sum), 0)
      return {
        all: data.reduce((sum, row) => sum + row.envelope_count, 0),
        waiting: count(statusesOf.waiting),
        drafts: count(statusesOf.drafts),
        completed: count(statusesOf.completed),
        recalled: count(statusesOf.recalled),
      }
    },
    enabled: workspaceId !== '',
  })

/** The envelopes of a contact, of a deal, of a proposal, or of all on one list, the newest first. */
export const linkedEnvelopesQuery = (
  workspaceId: string,
  key: 'contact_id' | 'deal_id' | 'proposal_id' | 'bulk_envelope_id',
  id: string,
) =>
  queryOptions({
    queryKey: ['envelopes', workspaceId, key, id],
    queryFn: async ({ signal }) => {
      const found = backendClient.from('inkvalor_envelopes').select(listed).eq('tenant_id', workspaceId)
      const own = found.eq(`metadata->>${key}`, id).order('created_at', { ascending: false }).limit(500)
      return (await own.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
  })

/** Of all envelopes that were made from a template, how far they have come. */
export const templateEnvelopesQuery = (workspaceId: string) =>
  allRowsQuery(['envelopes', workspaceId, 'of templates'], () =>
    backendClient
      .from('inkvalor_envelopes')
      .select('template_id, status')
      .eq('tenant_id', workspaceId)
      .or(shown)
      .not('template_id', 'is', null)
      .order('created_at', { ascending: false })
      .order('id'),
  )

const [html, pdf] = ['html', 'pdf'] as const

async function readEnvelope(id: string, signal?: AbortSignal) {
  let found = backendClient
    .from('inkvalor_envelopes')
    .select(
      `id, workspace_id, name, description, template_id, content_format, status, sent_at, expires_at, expires_after_days, last_day, completed_at,
       scheduled_send_at, scheduled_timezone, final_document_url, certificate_url, is_bulk_send, bulk_recipients, email_subject,
       email_message, signer_instructions, language, pdf_url, pdf_pages, content_html, fields, styling, metadata, document_hash, created_by,
       created_at, updated_at,
       signers:inkvalor_envelope_signers(id, name, email, phone, status, recipient_type, order_index, place, require_sms_verification,
         notified_at, reminded_at, viewed_at, signed_at, decline_reason)`,
    )
    .eq('id', id)
    .order('order_index', { referencedTable: 'signers' })
    .order('place', { referencedTable: 'signers' })
  if (signal) found = found.abortSignal(signal)
  const { data } = await found.maybeSingle().throwOnError()
  return (
    data && {
      ...data,
      content_format: data.content_format === 'html' || (!data.content_format && data.content_html) ? html : pdf,
      fields: storedList<EnvelopeField>(data.fields),
      pdf_pages: data.pdf_pages && storedList<EnvelopePage>(data.pdf_pages),
      bulk_recipients: storedList<Recipient & { error?: string }>(data.bulk_recipients),
      metadata: jsonObject(data.metadata),
    }
  )
}

export type WholeEnvelope = NonNullable<Awaited<ReturnType<typeof readEnvelope>>>
export type EnvelopeSigner = WholeEnvelope['signers'][number]

export const envelopeQuery = (id: string) =>
  queryOptions({
    queryKey: ['envelopes', 'one', id],
    queryFn: ({ signal }) => readEnvelope(id, signal),
    enabled: id !== '',
  })

/** The recipients as their sender arranges them. */
export const clientSigners = (signers: EnvelopeSigner[]): ClientSigner[] =>
  signers.map((signer) => ({
    id: signer.id,
    name: signer.name,
    email: signer.email ?? '',
    phone: signer.phone ?? '',
    requireSmsVerification: signer.require_sms_verification ?? false,
    order: signer.order_index ?? 1,
    recipientType: signer.recipient_type === 'cc' ? 'cc' : 'signer',
  }))

/** The envelope as it stands now, for what must not rest on an old copy. */
export async function fetchEnvelope(id: string): Promise<WholeEnvelope> {
  const found = await readEnvelope(id)
  if (!found) throw new Error('This envelope no longer exists')
  return found
}

export const envelopeEventsQuery = (id: string) =>
  queryOptions({
    queryKey: ['envelopes', 'events', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('inkvalor_envelope_audit_events')
        .select('id, event_type, person_name, email, details, created_at, created_by')
        .eq('envelope_id', id)
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

export type EnvelopeValues = Partial<
  Pick<WholeEnvelope, 'name' | 'content_html' | 'pdf_url' | 'pdf_pages' | 'fields' | 'is_bulk_send'>
> & { content_format?: 'html' | 'pdf'; bulk_recipients?: Recipient[] | null }

type Basis = { id: string; workspace_id: string; updated_at: string }

/**
 * Writes a draft with its recipients, as long as nobody has changed it since `updated_at`. Answers the time of this change, on
 * which the next one is based.
 */
export async function saveEnvelope(
  { id, workspace_id, updated_at }: Basis,
  values: EnvelopeValues,
  signers?: ClientSigner[],
): Promise<string> {
  const { data } = await backendClient
    .rpc('save_envelope', {
      p_id: id,
      p_workspace_id: workspace_id,
      p_values: values as Json,
      p_signers: signers && storedSigners(signers),
      p_based_on: updated_at,
    })
    .throwOnError()
  return data
}

type Columns = Partial<Database['public']['Tables']['inkvalor_envelopes']['Update']>

/** Writes the given columns of a draft or of a planned envelope. */
export async function updateEnvelope({ id, updates }: { id: string; updates: Columns }): Promise<void> {
  const changed = backendClient.from('inkvalor_envelopes').update(updates).eq('id', id).select('id')
  requireChanged((await changed.throwOnError()).data)
}

/** Sends an envelope now. Of a bulk envelope the server makes a copy for each of its recipients from then on. */
export const sendEnvelope = (id: string, corrected?: Recipient[]) => callFunction('envelope-send', { id, corrected })

/** Which of these people still have an agreement from this template to sign, by their addresses. */
export const openAgreementsQuery = (templateId: string | null, emails: string[]) => ({
  ...backendQuery(['envelopes', 'open', templateId, emails.join(' ')], () =>
    backendClient.rpc('whose_agreement_is_open', { p_template_id: templateId ?? '', p_emails: emails }),
  ),
  enabled: templateId !== null && emails.length > 0,
})

/** Somebody on the list who got no copy of a bulk envelope gets none. */
export async function leaveOutRecipient(id: string, recipientId: string): Promise<void> {
  await backendClient.rpc('leave_out_recipient', { p_id: id, p_recipient: recipientId }).throwOnError()
}

export async function recallEnvelope(id: string, reason: string): Promise<void> {
  await backendClient.rpc('recall_envelope', { p_id: id, p_reason: reason }).throwOnError()
}

/** Deletes all of them or none. `only` refuses those in another state. */
export async function deleteEnvelopes(ids: string[], only?: 'draft' | 'recalled'): Promise<number> {
  return (await backendClient.rpc('delete_envelopes', { p_ids: ids, p_only: only }).throwOnError()).data
}

/** The files that signers have attached. */
export const attachmentsQuery = (id: string) =>
  queryOptions({
    queryKey: ['envelopes', 'attachments', id],
    queryFn: async ({ signal }) =>
      (await backendClient.rpc('envelope_attachments', { p_envelope_id: id }).abortSignal(signal).throwOnError()).data,
  })
