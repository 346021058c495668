import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inCurrency } from '~/modules/finance/services/lines/documentLine'
import { currenciesWith } from '~/shared/ui/currencies'
import { Select } from '~/shared/ui/Select'
import type { ProposalControl } from './useProposalForm'

/** The currency of an offer. What it sells from the catalogue takes its price in that one along. */
export function CurrencyField({ control: { form, change } }: { control: ProposalControl }) {
  const { t } = useTranslation('proposals')
  return (
    <Select
      label={t('currency', 'Currency')}
      options={currenciesWith(form.currency).map((code) => ({ value: code, label: code }))}
      value={form.currency}
      onChange={(currency) =>
        change((before) => ({ currency, items: inCurrency(before.items, before.currency, currency) }))
      }
    />
  )
}
