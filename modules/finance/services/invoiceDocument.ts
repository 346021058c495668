import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { documentDefaultsOf, logoAddress } from '~/modules/legal/services/companies'
import { mapCompanyEntityToDetails } from '~/modules/legal/services/companyDetails'
import { useWorkspaceBranding, type WorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { backendClient } from '~/packages/db/backendClient'
import { resolveBrandingSource } from '~/shared/documents/brandStyle'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { useToday } from '~/shared/ui/useToday'

const printed =
  'id, invoice_number, issue_date, due_date, currency, items, subtotal, tax_amount, tax_rate, total, terms, notes, company:hub_companies(name, email, headquarters, address, payment_terms), contact:hub_contacts(full_name, email, phone, job_title, address), seller:equity_entities(is_primary, brand_kit_id, entity_name, legal_name, registration_number, tax_id, email, phone, website, address, logo_url, metadata)'

/** An invoice with all that stands on paper; without an id the latest one that has lines. */
function printedInvoiceQuery(workspaceId: string, id?: string) {
  return queryOptions({
    queryKey: ['invoices', workspaceId, 'printed', id ?? 'latest'],
    queryFn: async ({ signal }) => {
      const invoices = backendClient.from('invoices').select(printed).eq('workspace_id', workspaceId)
      const wanted = id ? invoices.eq('id', id) : invoices.gt('total', 0)
      const { data } = await wanted
        .order('issue_date', { ascending: false, nullsFirst: false })
        .order('invoice_number', { ascending: false })
        .limit(1)
        .abortSignal(signal)
        .throwOnError()
      return data[0] ?? null
    },
    enabled: workspaceId !== '',
  })
}

type PrintedInvoice = NonNullable<Awaited<ReturnType<NonNullable<ReturnType<typeof printedInvoiceQuery>['queryFn']>>>>

const recordsOf = (invoice: PrintedInvoice) => ({
  customer: invoice.company,
  contact: invoice.contact,
  document: {
    number: invoice.invoice_number,
    date: invoice.issue_date,
    due_date: invoice.due_date,
    terms: invoice.terms,
    notes: invoice.notes,
    payment_terms: invoice.terms || invoice.company?.payment_terms,
  },
  items: invoice.items,
  money: {
    subtotal: invoice.subtotal,
    tax: invoice.tax_amount,
    tax_rate: invoice.tax_rate,
    total: invoice.total,
  },
  currency: invoice.currency,
})

/** The company that bills, as it stands on the paper. What the workspace says of itself means the primary one. */
const sellerOf = ({ seller }: PrintedInvoice, branding: WorkspaceBranding) => ({
  branding: resolveBrandingSource(seller && { ...seller, logo_url: logoAddress(seller.logo_url) }, branding).branding,
  ...(seller && !seller.is_primary && { company: mapCompanyEntityToDetails(seller) }),
  defaults: documentDefaultsOf(seller),
})

/** What a workspace sees that has not written an invoice yet. */
const sampleInvoice = (today: string) => ({
  customer: { name: 'Sample Customer Ltd', email: 'accounts@customer.example', headquarters: '12 Sample Street, Oslo' },
  document: { number: 'INV-00001', date: today, due_date: today, payment_terms: '30 days' },
  items: [
    { name: 'First product', description: 'What it is, in a few words', quantity: 10, unit_price: 24 },
    { name: 'Second product', quantity: 2, unit_price: 80 },
  ],
  money: { subtotal: 400, tax: 100, tax_rate: 25, total: 500 },
  currency: 'EUR',
})

/** What the papers of a workspace have in common. */
function usePaper() {
  const today = useToday()
  const { branding } = useWorkspaceBranding()
  const { settings } = useWorkspaceSettings()
  const style = settings.default_template_set
  return (invoice: PrintedInvoice | null): DocumentRecords => ({
    type: 'invoice',
    branding,
    styleId: typeof style === 'string' ? style : undefined,
    company: settings.company_details,
    today,
    ...(invoice ? { ...recordsOf(invoice), ...sellerOf(invoice, branding) } : sampleInvoice(today)),
  })
}

/** The records behind the paper of an invoice, or of the latest one; a sample where there is none. */
export function useInvoiceDocument(id?: string) {
  const paper = usePaper()
  const query = useQuery(printedInvoiceQuery(useWorkspaceId(), id))
  const isSample = !id && query.data === null
  return { records: query.data || isSample ? paper(query.data ?? null) : undefined, isSample, query }
}

/** Reads the same once it is asked for. Without a connection it is as it was last seen. */
export function useReadInvoiceDocument() {
  const paper = usePaper()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  return async (id: string): Promise<DocumentRecords> => {
    const query = printedInvoiceQuery(workspaceId, id)
    const invoice = await queryClient.fetchQuery({ ...query, networkMode: 'always' }).catch((error: unknown) => {
      const known = queryClient.getQueryData(query.queryKey)
      if (known) return known
      throw error
    })
    return paper(invoice)
  }
}
