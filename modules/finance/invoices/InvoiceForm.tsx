import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CompanyPicker } from '~/modules/growth/services/CompanyPicker'
import { companyOption } from '~/modules/growth/services/pickedCompany'
import { daysToPay, documentDefaultsOf, type LegalEntity } from '~/modules/legal/services/companies'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { addDays } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { useToday } from '~/shared/ui/useToday'
import { InvoiceLines } from './InvoiceLines'
import { invoiceTotals, linesOf, newLine, writtenLines } from './invoices'
import type { WholeInvoice } from './invoicesData'
import { InvoiceTotals } from './InvoiceTotals'
import { useInvoiceChanges } from './useInvoiceChanges'

type Props = {
  /** A draft to go on with; without one a new invoice begins. */
  draft?: WholeInvoice
  onClose: () => void
  onCreated?: () => void
}

export function InvoiceForm(props: Props) {
  const currency = useWorkspaceCurrency()
  const { selectedEntity, isLoading } = useSelectedEntity()
  // Opened any sooner the form would begin with a currency that may be wrong.
  return currency && !isLoading && <LoadedForm {...props} workspaceCurrency={currency} seller={selectedEntity} />
}

/** In how many days an invoice is to be paid, unless somebody says otherwise. */
const usualTerm = 30

type LoadedProps = Props & { workspaceCurrency: string; seller: LegalEntity | null }

function LoadedForm({ draft, workspaceCurrency, seller, onClose, onCreated }: LoadedProps) {
  const { t } = useTranslation('sales')
  const { save } = useInvoiceChanges()
  const today = useToday()
  const { default_tax_rate } = useWorkspaceSettings('document_defaults').settings
  const usual = documentDefaultsOf(seller)
  const usualRate = usual.default_tax_rate ?? Number(default_tax_rate ?? 0)
  const [id] = useState(() => draft?.id ?? crypto.randomUUID())
  const [company, setCompany] = useState(() => companyOption(draft?.company))
  const [issued, setIssued] = useState(draft ? draft.issue_date : today)
  const [due, setDue] = useState(
    draft ? draft.due_date : addDays(today, daysToPay(usual.default_payment_terms) ?? usualTerm),
  )
  const [currency, setCurrency] = useState(draft?.currency ?? seller?.currency ?? workspaceCurrency)
  const [taxRate, setTaxRate] = useState(draft ? draft.tax_rate : usualRate)
  const [lines, setLines] = useState(() => {
    const written = linesOf(draft?.items ?? null)
    return written.length > 0 ? written : [newLine()]
  })
  const [isTried, setTried] = useState(false)
  const isEarly = issued !== null && due !== null && due < issued
  const totals = invoiceTotals(lines, taxRate, currency)

  const submit = () => {
    setTried(true)
    if (!company || isEarly) return
    const begun = draft ? {} : { entity_id: seller?.id, terms: usual.default_payment_terms }
    const written = { currency, issue_date: issued, due_date: due, tax_rate: taxRate, items: writtenLines(lines) }
    const fields = { ...begun, ...written }
    const saved = () => {
      onCreated?.()
      onClose()
    }
    save.mutate({ id, isNew: !draft, company, fields }, { onSuccess: saved })
  }

  return (
    <Dialog
      size="lg"
      title={draft ? t('invoices.editTitle', 'Edit invoice') : t('invoices.newTitle', 'New Invoice')}
      action={{ label: t('invoices.saveDraft', 'Save draft'), onClick: submit, loading: save.isPending }}
      onClose={onClose}
    >
      <div className="grid grid-cols-2 gap-4 sm:grid-cols-4">
        <div className="col-span-full">
          <CompanyPicker
            required
            label={t('customer', 'Customer')}
            value={company}
            onChange={setCompany}
            problem={isTried && !company ? t('invoices.nobody', 'Choose a customer') : undefined}
          />
        </div>
        <DatePicker label={t('issued', 'Issued')} value={issued} onChange={setIssued} />
        <DatePicker
          label={t('due', 'Due')}
          value={due}
          onChange={setDue}
          problem={isEarly ? t('invoices.tooEarly', 'Due before the issue date') : undefined}
        />
        <Select
          label={t('currency', 'Currency')}
          options={currenciesWith(currency, workspaceCurrency).map((code) => ({ value: code, label: code }))}
          value={currency}
          onChange={setCurrency}
        />
        <NumberField
          label={t('invoices.tax', 'Tax')}
          unit="%"
          min={0}
          max={100}
          value={taxRate}
          onChange={setTaxRate}
        />
      </div>
      <div className="mt-6">
        <InvoiceLines lines={lines} currency={currency} onChange={setLines} />
      </div>
      <div className="mt-4">
        <InvoiceTotals {...totals} taxRate={taxRate} currency={currency} />
      </div>
    </Dialog>
  )
}
