import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { holdingsQuery } from '~/modules/legal/equity/equityData'
import { HolderPicker } from '~/modules/legal/equity/HolderPicker'
import { validateShareTransfer } from '~/modules/legal/equity/shares'
import { useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { useSaleChanges } from '~/modules/legal/equity/useEquityRecords'

const empty = {
  buyer_name: '',
  buyer_email: '',
  share_class_id: null as string | null,
  shares: null as number | null,
  price_per_share: null as number | null,
  rofr_deadline: null as string | null,
  notes: '',
}

/** A holder wants to sell to somebody outside. The shares move once the sale is recorded as a transfer. */
export function SaleDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId, currency, classes } = useRegister()
  const { count } = useShareFormat()
  const { create } = useSaleChanges()
  const [seller, setSeller] = useState<Option | null>(null)
  const holdings = useQuery(holdingsQuery(seller?.value ?? '')).data
  const form = useForm(empty, ({ buyer_name, shares, price_per_share, share_class_id }) => {
    const missing = t('i18n.buyerNameSharesAndPriceAre', 'Buyer name, shares, and price are required')
    const held = holdings?.filter((one) => !share_class_id || one.share_class_id === share_class_id)
    const sellerShares = held?.reduce((sum, { shares_owned }) => sum + shares_owned, 0)
    const { reason } = validateShareTransfer({ sellerShares, transferShares: shares ?? 0 })
    return {
      buyer_name: !buyer_name.trim() && missing,
      shares:
        reason === 'insufficient_shares'
          ? t('notEnough', 'This holder has only {{number}} of these shares', { number: count(sellerShares ?? 0) })
          : reason && missing,
      price_per_share: !price_per_share && missing,
    }
  })
  const { values, field } = form
  return (
    <CreateDialog
      title={t('sale.new', 'New Sale')}
      action={t('sale.create', 'Record sale')}
      form={form}
      onCreate={(id) =>
        create.mutateAsync({
          ...writtenValues(values),
          id,
          entity_id: entityId,
          seller_stakeholder_id: seller?.value ?? null,
          buyer_name: values.buyer_name.trim(),
          shares: values.shares ?? 0,
          price_per_share: values.price_per_share ?? 0,
        })
      }
      onClose={onClose}
    >
      <HolderPicker isKnown label={t('sale.seller', 'Seller')} value={seller} onChange={setSeller} />
      <Select
        label={t('class.title', 'Class')}
        options={(classes.data ?? []).map(({ id, class_name }) => ({ value: id, label: class_name }))}
        {...field('share_class_id')}
      />
      <TextField required label={t('sale.buyer', 'Buyer')} {...field('buyer_name')} />
      <TextField type="email" label={t('email', 'Email')} {...field('buyer_email')} />
      <NumberField required label={t('shares', 'Shares')} min={0} decimals={0} {...field('shares')} />
      <NumberField
        required
        label={t('pricePerShare', 'Price per share')}
        unit={currency}
        min={0}
        decimals={6}
        {...field('price_per_share')}
      />
      <DatePicker
        label={t('sale.until', 'Others may step in until')}
        help={t('sale.untilHelp', 'Until then the other holders may buy these shares first')}
        {...field('rofr_deadline')}
      />
      <Textarea label={t('notes', 'Notes')} rows={2} {...field('notes')} />
    </CreateDialog>
  )
}
