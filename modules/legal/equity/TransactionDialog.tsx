import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { GivenUpCertificates } from './certificates/GivenUpCertificates'
import { recordedNames, recordedTypes, type RecordedType } from './equity'
import { sharesOnDayQuery } from './equityData'
import { roundsQuery, salesQuery } from './financing/financingData'
import { HolderPicker, useHolderId } from './HolderPicker'
import { equityToday, validateShareTransfer } from './shares'
import { useRegister, useShareFormat } from './useEquity'
import { useEquityLedger } from './useEquityGrants'
import { useNameOptions } from './useNameOptions'

export type TransactionStart = {
  transaction_type?: RecordedType
  from?: Option | null
  to?: Option | null
  share_class_id?: string | null
  shares?: number | null
  price_per_share?: number | null
  notes?: string
  /** The sale that this carries out. */
  sale_id?: string
  /** The SAFE or note that becomes these shares. */
  convertible_id?: string
}

const beginning = (start: Omit<TransactionStart, 'from' | 'sale_id' | 'convertible_id'>, onlyClass: string | null) => ({
  transaction_type: 'issuance' as RecordedType,
  to: null as Option | null,
  share_class_id: onlyClass,
  shares: null as number | null,
  price_per_share: null as number | null,
  certificate_number: '',
  financing_round_id: null as string | null,
  notes: '',
  certifies_rest: true,
  rest_certificate_number: '',
  ...start,
})

const gives = (type: RecordedType) => type !== 'issuance'
const takes = (type: RecordedType) => type === 'issuance' || type === 'transfer'

/** What somebody could give away of each class on a day, and how that is said. */
function useHeldOn(holder: Option | null, day: string) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const isEarlier = day < equityToday()
  const holdings = useQuery(sharesOnDayQuery(holder?.value ?? '', day)).data
  return {
    /** Undefined until it is known. */
    heldOf: (classId: string | null) =>
      classId && holdings
        ? Math.max(holdings.find((one) => one.share_class_id === classId)?.shares ?? 0, 0)
        : undefined,
    tooFew: (shares: number) =>
      isEarlier
        ? t('notEnoughThen', 'On that day this holder could give away only {{number}} of these shares', {
            number: count(shares),
          })
        : t('notEnough', 'This holder has only {{number}} of these shares', { number: count(shares) }),
    heldText: (shares: number) =>
      isEarlier
        ? t('heldThen', 'Could give away {{number}} of this class on that day', { number: count(shares) })
        : t('heldNow', 'Holds {{number}} of this class', { number: count(shares) }),
  }
}

/** A line for the ledger. Who gives shares away has to hold them. */
export function TransactionDialog({ start = {}, onClose }: { start?: TransactionStart; onClose: () => void }) {
  const { t, i18n } = useTranslation('equity')
  const { from: seller = null, sale_id, convertible_id, ...others } = start
  const { classes, currency, entityId } = useRegister()
  const { money } = useShareFormat()
  const { optionsOf } = useNameOptions()
  const { record, transferShares } = useEquityLedger()
  const holderId = useHolderId()
  const rounds = useQuery(roundsQuery(entityId)).data ?? []
  const sales = useQuery(salesQuery(entityId)).data ?? []
  const [from, setFrom] = useState(seller)
  const [chosenDay, setChosenDay] = useState<string | null>(equityToday)
  const day = chosenDay ?? equityToday()
  const { heldOf, tooFew, heldText } = useHeldOn(from, day)
  const list = classes.data ?? []
  const form = useForm(beginning(others, list.length === 1 ? (list[0]?.id ?? null) : null), (values) => {
    const { transaction_type: type, share_class_id, to, shares } = values
    const sellerShares = gives(type) ? heldOf(share_class_id) : undefined
    const { reason } = validateShareTransfer({ sellerShares, transferShares: shares ?? 0 })
    return {
      share_class_id: !share_class_id && t('class.choose', 'Choose a share class'),
      transaction_type: gives(type) && !from && t('holder.choose', 'Choose a holder'),
      to: takes(type) && !to && t('holder.choose', 'Choose a holder'),
      shares:
        reason === 'invalid_shares'
          ? t('sharesMissing', 'Enter the number of shares')
          : reason && tooFew(sellerShares ?? 0),
    }
  })
  const { values, field } = form
  const type = values.transaction_type
  const held = gives(type) ? heldOf(values.share_class_id) : undefined
  const offered =
    type === 'transfer' &&
    sales.find(
      (sale) =>
        sale.transaction_id === null &&
        (sale_id ? sale.id === sale_id : sale.seller_stakeholder_id === from?.value) &&
        (sale.rofr_deadline ?? '') >= day,
    )
  const save = async (id: string) => {
    const { to: _, ...columns } = writtenValues(values)
    const act = type === 'transfer' ? transferShares : record
    await act.mutateAsync({
      ...columns,
      id,
      transaction_date: day,
      shares: values.shares ?? 0,
      from_stakeholder_id: gives(type) && from ? from.value : null,
      to_stakeholder_id: takes(type) && values.to ? await holderId(values.to) : null,
      share_class_id: values.share_class_id,
      financing_round_id: type === 'issuance' ? values.financing_round_id : null,
      sale_id,
      convertible_id,
    })
  }
  const total = (values.shares ?? 0) * (values.price_per_share ?? 0)
  return (
    <CreateDialog
      title={convertible_id ? t('convertible.became', 'Became shares') : t('ledger.new', 'New Transaction')}
      action={t('ledger.record', 'Record transaction')}
      form={form}
      onCreate={save}
      isSingle={Boolean(sale_id ?? convertible_id)}
      onAnother={() => form.reset('transaction_type', 'share_class_id', 'price_per_share')}
      onClose={onClose}
    >
      {!convertible_id && (
        <Select
          label={t('kind', 'Kind')}
          options={optionsOf(recordedNames)}
          value={type}
          onChange={(next) => form.change({ transaction_type: recordedTypes.find((one) => one === next) })}
        />
      )}
      <DatePicker label={t('day', 'Day')} max={equityToday()} value={chosenDay} onChange={setChosenDay} />
      {offered && offered.rofr_deadline && (
        <p role="note" className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text sm:col-span-2">
          {t('sale.othersFirst', 'The other holders may buy these shares first, until {{day}}', {
            day: writeDay(offered.rofr_deadline, i18n.language),
          })}
        </p>
      )}
      {gives(type) && (
        <HolderPicker
          isKnown
          required
          label={takes(type) ? t('from', 'From') : t('holder.title', 'Holder')}
          value={from}
          onChange={setFrom}
          problem={field('transaction_type').problem}
        />
      )}
      {takes(type) && (
        <HolderPicker required label={gives(type) ? t('to', 'To') : t('holder.title', 'Holder')} {...field('to')} />
      )}
      <Select
        required
        label={t('class.title', 'Class')}
        options={list.map(({ id, class_name }) => ({ value: id, label: class_name }))}
        {...field('share_class_id')}
      />
      <NumberField
        required
        label={t('shares', 'Shares')}
        min={0}
        decimals={0}
        help={held === undefined ? undefined : heldText(held)}
        {...field('shares')}
        problem={field('shares', 'at once').problem}
      />
      <NumberField
        label={t('pricePerShare', 'Price per share')}
        unit={currency}
        min={0}
        decimals={6}
        help={total > 0 ? t('inAll', '{{amount}} in all', { amount: money(total, currency) }) : undefined}
        {...field('price_per_share')}
      />
      <TextField label={t('certificateNumber', 'Certificate number')} {...field('certificate_number')} />
      {gives(type) && from && values.share_class_id && values.shares && (
        <GivenUpCertificates
          holderId={from.value}
          classId={values.share_class_id}
          given={values.shares}
          value={values}
          onChange={form.change}
        />
      )}
      {values.transaction_type === 'issuance' && rounds.length > 0 && (
        <Select
          label={t('round.title', 'Round')}
          options={rounds.map(({ id, round_name }) => ({ value: id, label: round_name }))}
          {...field('financing_round_id')}
        />
      )}
      <Textarea label={t('notes', 'Notes')} rows={2} {...field('notes')} />
    </CreateDialog>
  )
}
