import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SalesKind } from '~/modules/finance/invoices/place'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { DealField, useCustomerDeals } from './DealField'
import { DueField } from './DueField'
import type { DocumentFormControl } from './useDocumentForm'

type Props = {
  kind: SalesKind
  control: DocumentFormControl
  customerTerms: string | null | undefined
  /** Ends before it begins. */
  isEarly: boolean
  workspaceCurrency: string
}

/** What a document is about, its days and its currency, and which of our companies sends it. */
export function DocumentFacts({ kind, control, customerTerms, isEarly, workspaceCurrency }: Props) {
  const { t, i18n } = useTranslation('sales')
  const { entities } = useSelectedEntity()
  const { form, change, isOffered, hasFixedCurrency, hasFixedSeller } = control
  const deals = useCustomerDeals(form)
  const [issued, currency, seller] = [t('issued', 'Issued'), t('currency', 'Currency'), t('invoices.seller', 'From')]
  return (
    <>
      <div className={deals.length > 0 ? 'sm:col-span-3' : 'sm:col-span-6'}>
        <TextField
          label={t('invoices.titleField', 'Title')}
          autoComplete="off"
          value={form.title}
          onChange={(title) => change({ title })}
        />
      </div>
      {deals.length > 0 && (
        <div className="sm:col-span-3">
          <DealField deals={deals} value={form.dealId} onChange={(dealId) => change({ dealId })} />
        </div>
      )}
      <div className="sm:col-span-2">
        {isOffered ? (
          <Fixed label={issued} value={form.issued ? writeDay(form.issued, i18n.language) : '—'} />
        ) : (
          <DatePicker label={issued} value={form.issued} onChange={(day) => control.changeIssued(day, customerTerms)} />
        )}
      </div>
      <div className="sm:col-span-2">
        {kind === 'invoice' ? (
          <DueField
            form={form}
            onChange={change}
            problem={isEarly ? t('invoices.tooEarly', 'Due before the issue date') : undefined}
          />
        ) : (
          <DatePicker
            label={t('quotes.expiry', 'Valid until')}
            value={form.until}
            onChange={(until) => change({ until })}
            problem={isEarly ? t('quotes.tooEarly', 'Ends before it is issued') : undefined}
          />
        )}
      </div>
      <div className="sm:col-span-2">
        {hasFixedCurrency ? (
          <Fixed label={currency} value={form.currency} />
        ) : (
          <Select
            label={currency}
            options={currenciesWith(form.currency, workspaceCurrency).map((code) => ({ value: code, label: code }))}
            value={form.currency}
            onChange={control.changeCurrency}
          />
        )}
      </div>
      {entities.length > 1 && (
        <div className="sm:col-span-3">
          {hasFixedSeller ? (
            <Fixed label={seller} value={entities.find(({ id }) => id === form.entityId)?.entity_name ?? '—'} />
          ) : (
            <Select
              label={seller}
              options={entities.map((entity) => ({ value: entity.id, label: entity.entity_name }))}
              value={form.entityId}
              onChange={control.changeSeller}
            />
          )}
        </div>
      )}
    </>
  )
}

function Fixed({ label, value }: { label: string; value: string }) {
  return (
    <dl className="grid gap-1.5 text-sm">
      <dt className="font-medium">{label}</dt>
      <dd className="flex h-8 items-center text-muted-foreground">{value}</dd>
    </dl>
  )
}
