import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useDocumentDefaults } from '~/shared/companies/useDocumentDefaults'
import { useEntityBranding } from '~/shared/companies/useEntityBranding'
import { toCoins } from '~/packages/core/coins'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { isEmail } from '~/packages/core/people/isEmail'
import type { Translate } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { writtenLanguageQuery } from '~/shared/customers/useWrittenLanguage'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { useToday } from '~/shared/ui/useToday'
import { recordsOfPaper, withPaperTemplate, type SalesPaper } from './salesPaper'

const customer =
  'company:hub_companies(name, email, headquarters, address, payment_terms, tax_id), contact:hub_contacts(full_name, email, phone, job_title, address, preferred_language)'
const common =
  'title, language, issue_date, currency, items, subtotal, discount_amount, tax_amount, tax_rate, total, terms, notes, entity_id'

type PrintedPaper = SalesPaper & { entity_id: string | null }

/** An invoice with all that stands on paper; without an id the latest one that has lines. */
async function readInvoice(
  workspaceId: string,
  id: string | undefined,
  signal: AbortSignal,
): Promise<PrintedPaper | null> {
  const invoices = backendClient
    .from('invoices')
    .select(`invoice_number, due_date, discount_rate, amount_paid, amount_due, credit_amount, ${common}, ${customer}`)
    .eq('workspace_id', workspaceId)
  const wanted = id ? invoices.eq('id', id) : invoices.gt('total', 0)
  const { data } = await wanted
    .order('issue_date', { ascending: false, nullsFirst: false })
    .order('invoice_number', { ascending: false })
    .limit(1)
    .abortSignal(signal)
    .throwOnError()
  const [found] = data
  if (!found) return null
  const { invoice_number, due_date, discount_amount, amount_paid, amount_due, credit_amount, ...same } = found
  const settled = { paid: amount_paid, credit: credit_amount, due: amount_due }
  return { ...same, ...settled, type: 'invoice', number: invoice_number, until: due_date, discount: discount_amount }
}

async function readQuote(workspaceId: string, id: string, signal: AbortSignal): Promise<PrintedPaper | null> {
  const { data } = await backendClient
    .from('quotes')
    .select(`quote_number, expiry_date, discount_type, ${common}, ${customer}`)
    .eq('workspace_id', workspaceId)
    .eq('id', id)
    .abortSignal(signal)
    .maybeSingle()
    .throwOnError()
  if (!data) return null
  const { quote_number, expiry_date, discount_type, discount_amount, ...same } = data
  const { subtotal, tax_amount, total, currency } = same
  const discount = toCoins((subtotal ?? 0) + (tax_amount ?? 0) - (total ?? 0), currency ?? 'USD')
  const discount_rate = discount_type === 'percent' ? discount_amount : null
  return { ...same, type: 'quote', number: quote_number, until: expiry_date, discount, discount_rate }
}

async function readCredit(workspaceId: string, id: string, signal: AbortSignal): Promise<PrintedPaper | null> {
  const { data } = await backendClient
    .from('credit_notes')
    .select(`credit_number, discount_rate, reason, invoice:invoices(invoice_number), ${common}, ${customer}`)
    .eq('workspace_id', workspaceId)
    .eq('id', id)
    .abortSignal(signal)
    .maybeSingle()
    .throwOnError()
  if (!data) return null
  const { credit_number: number, invoice, discount_amount: discount, ...same } = data
  return { ...same, type: 'credit_note', number, until: null, discount, invoice_number: invoice?.invoice_number }
}

/** The papers with a page of their own. */
export type PrintedKind = 'invoice' | 'quote' | 'credit_note'
const lists = { invoice: 'invoices', quote: 'quotes', credit_note: 'credit-notes' }

function readPrinted(workspaceId: string, type: PrintedKind, id: string | undefined, signal: AbortSignal) {
  if (id && type === 'quote') return readQuote(workspaceId, id, signal)
  if (id && type === 'credit_note') return readCredit(workspaceId, id, signal)
  return readInvoice(workspaceId, id, signal)
}

const printedQuery = (workspaceId: string, type: PrintedKind, id?: string) =>
  queryOptions({
    queryKey: [lists[type], workspaceId, 'printed', id ?? 'latest'],
    queryFn: async ({ signal, client }) => {
      const paper = await readPrinted(workspaceId, type, id, signal)
      const address = paper?.contact?.email || paper?.company?.email
      if (!paper || paper.language || paper.contact?.preferred_language || !isEmail(address ?? '')) return paper
      // A draft shows the language in which it will be sent.
      return { ...paper, language: await client.fetchQuery(writtenLanguageQuery(workspaceId, address)) }
    },
    enabled: workspaceId !== '',
  })

/** What a workspace sees that has not written an invoice yet. */
const sampleInvoice = (t: Translate, today: string, currency = 'USD', tax_rate = 0): SalesPaper => ({
  type: 'invoice',
  number: 'INV-00001',
  title: null,
  issue_date: today,
  until: today,
  currency,
  items: [
    { name: t('finance:sample.first', 'First product'), quantity: 10, unit_price: 24 },
    { name: t('finance:sample.second', 'Second product'), quantity: 2, unit_price: 80 },
  ],
  subtotal: 400,
  discount: 0,
  tax_amount: 4 * tax_rate,
  tax_rate,
  total: 400 + 4 * tax_rate,
  terms: t('finance:sample.terms', '30 days'),
  notes: null,
  company: {
    name: t('finance:sample.customer', 'Your customer'),
    email: 'accounts@customer.example',
    headquarters: null,
    address: null,
    payment_terms: null,
    tax_id: null,
  },
  contact: null,
})

/** Where customers pay: by company, and by company and currency. */
export const paperBanksQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['bank-accounts', 'papers', workspaceId],
    queryFn: async ({ signal }): Promise<Record<string, DocumentRecords['bank'] | null>> => {
      const found = backendClient.rpc('paper_bank_details', { p_workspace_id: workspaceId })
      return (await found.abortSignal(signal).throwOnError()).data as Record<string, DocumentRecords['bank'] | null>
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/** Draws invoices and quotes as the company sends them that issues them. */
export function usePaper() {
  const today = useToday()
  const { resolveForEntity } = useEntityBranding()
  const { settings } = useWorkspaceSettings()
  const { defaultsOf } = useDocumentDefaults()
  const { data: banks = {} } = useQuery(paperBanksQuery(useWorkspaceId()))
  return (paper: SalesPaper, entityId: string | null): DocumentRecords => {
    const { entity, branding } = resolveForEntity(entityId)
    const [details, style] = [settings.company_details ?? null, settings.default_template_set]
    const bank = entity && (banks[`${entity.id} ${paper.currency}`] ?? banks[entity.id])
    const issuer = { entity, branding, details, style, bank, defaults: defaultsOf(entity) }
    return recordsOfPaper(paper, issuer, today)
  }
}

/** The templates by which papers are drawn for which nobody chooses one, by their type. */
const paperTemplatesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['paper-templates', workspaceId],
    queryFn: async ({ signal }) => {
      const found = backendClient.rpc('paper_templates', { p_workspace_id: workspaceId })
      return (await found.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/** Gives a paper the default template of its type. What comes back is handed to `drawDocument`. */
export function usePaperTemplate() {
  // Draws anew once the words of papers are here.
  useTranslation('letters')
  const { data } = useQuery(paperTemplatesQuery(useWorkspaceId()))
  return (records: DocumentRecords) =>
    withPaperTemplate(
      records,
      data?.find((one) => one.document_type === records.type),
    )
}

/** Reads the template as it is now, and the words of the paper's language, for papers that leave the house. */
export function useReadPaperTemplate() {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  return async (records: DocumentRecords) => {
    if (records.language) await textsHere(records.language, 'letters')
    const query = { ...paperTemplatesQuery(workspaceId), networkMode: 'always' as const }
    const found = await queryClient.fetchQuery(query).catch(() => queryClient.getQueryData(query.queryKey))
    return withPaperTemplate(
      records,
      found?.find((one) => one.document_type === records.type),
    )
  }
}

/** The records behind the paper of an invoice, or of the latest one; a sample where there is none. */
export function useInvoiceDocument(id?: string) {
  const { t } = useTranslation('finance')
  const today = useToday()
  const currency = useWorkspaceCurrency()
  const { default_tax_rate } = useDocumentDefaults().defaultsOf(null)
  const paper = usePaper()
  const query = useQuery(printedQuery(useWorkspaceId(), 'invoice', id))
  const isSample = !id && query.data === null
  // The latest one stands for those that are still to be written: nothing of it is paid.
  const latest = query.data && { ...query.data, ...(!id && { paid: null, credit: null, due: null }) }
  const sample = isSample && { ...sampleInvoice(t, today, currency, default_tax_rate), entity_id: null }
  const shown = latest ?? (sample || undefined)
  return { records: shown && paper(shown, shown.entity_id), isSample, query }
}

/** The records behind the paper of an invoice or a quote. */
export function useSalesPaper(type: PrintedKind, id: string) {
  const paper = usePaper()
  const query = useQuery(printedQuery(useWorkspaceId(), type, id))
  return { records: query.data ? paper(query.data, query.data.entity_id) : undefined, query }
}

/** Reads the same once it is asked for. Without a connection it is as it was last seen. */
export function useReadSalesPaper() {
  const paper = usePaper()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  return async (type: PrintedKind, id: string): Promise<DocumentRecords> => {
    const query = printedQuery(workspaceId, type, id)
    const found = await queryClient.fetchQuery({ ...query, networkMode: 'always' }).catch((error: unknown) => {
      const known = queryClient.getQueryData(query.queryKey)
      if (known) return known
      throw error
    })
    if (!found) throw new Error('There is no such document')
    return paper(found, found.entity_id)
  }
}
