import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import type { StockForm } from './stock'

type Props = {
  count: Pick<ComponentProps<typeof NumberField>, 'value' | 'onChange' | 'help' | 'problem'>
  form: Pick<ReturnType<typeof useForm<Omit<StockForm, 'current_stock'>>>, 'field'>
  currency: string
}

/** What is known of an item in stock, whether it is new or not. */
export function StockFields({ count, form, currency }: Props) {
  const { t } = useTranslation('shop')
  return (
    <>
      <NumberField label={t('inStock', 'In stock')} min={0} decimals={0} {...count} />
      <NumberField
        label={t('threshold', 'Warn at')}
        help={t('thresholdHelp', 'It runs low at this count and below')}
        min={1}
        decimals={0}
        {...form.field('min_stock_level')}
      />
      <MoneyField label={t('cost', 'Cost')} currency={currency} min={0} {...form.field('cost_per_unit')} />
      <TextField label={t('sku', 'SKU')} {...form.field('sku')} />
    </>
  )
}
