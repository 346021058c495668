import { useQuery } from '@tanstack/react-query'
import { PieChart, Undo2 } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  ChoiceProperty,
  DayProperty,
  LongTextProperty,
  NumberProperty,
  TextProperty,
} from '~/shared/records/properties'
import { StateBadge } from '~/shared/records/states'
import { Day } from '~/shared/ui/Day'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'
import type { ConvertibleInstrument } from '~/modules/legal/equity/equityData'
import { HolderProperty } from '~/modules/legal/equity/registerProperties'
import { RegisterSheet } from '~/modules/legal/equity/RegisterSheet'
import { RegisterTable } from '~/modules/legal/equity/RegisterTable'
import { ShareAmount } from '~/modules/legal/equity/ShareAmount'
import { useEquityRights, useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { useConvertibleChanges } from '~/modules/legal/equity/useEquityRecords'
import { TransactionDialog, type TransactionStart } from '~/modules/legal/equity/TransactionDialog'
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { convertibleState, convertibleStates, instrumentTypes } from './financing'
import { convertiblesQuery, type ListedConvertible } from './financingData'

/** The new shares that a SAFE or note becomes. Who invested has them, and people say the rest. */
const sharesOf = ({ id, stakeholder_id, investor, instrument_name }: ListedConvertible): TransactionStart => ({
  transaction_type: 'issuance',
  to: { value: stakeholder_id, label: investor.name, face: {} },
  notes: instrument_name ?? '',
  convertible_id: id,
})

export function Convertibles({ onAdd }: { onAdd?: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId } = useRegister()
  const { canEdit } = useEquityRights()
  const { change } = useConvertibleChanges()
  const [openId, setOpenId] = useState<string>()
  const [shares, setShares] = useState<TransactionStart>()
  const convertibles = useQuery(convertiblesQuery(entityId))
  const opened = convertibles.data?.find(({ id }) => id === openId)
  const columns = useConvertibleColumns()
  const become = (status: 'outstanding' | 'repaid' | 'cancelled', { id }: ListedConvertible) => {
    const { label, icon } = convertibleStates[status]
    return {
      label: status === 'outstanding' ? t('convertible.reopen', 'Open again') : t(label.key, label.english),
      icon: status === 'outstanding' ? Undo2 : icon,
      onSelect: () =>
        change.mutate({ changes: [{ id, status }], title: t('convertible.changed', 'Convertible updated') }),
    }
  }
  const shared = {
    nameOf: ({ investor }: ListedConvertible) => investor.name,
    onOpen: ({ id }: ListedConvertible) => setOpenId(id),
  }
  return (
    <QueryView query={convertibles} errorTitle={t('convertible.allFailed', 'The convertibles could not be loaded')}>
      {(rows) => {
        const ended = rows.filter(({ status }) => status !== 'outstanding')
        return (
          <>
            <RegisterTable
              {...shared}
              title={t('convertible.list', 'Convertibles')}
              add={onAdd && { label: t('convertible.add', 'Add convertible'), onClick: onAdd }}
              rows={rows.filter(({ status }) => status === 'outstanding')}
              menuOf={
                canEdit
                  ? (one) => [
                      {
                        label: t('convertible.became', 'Became shares'),
                        icon: PieChart,
                        onSelect: () => setShares(sharesOf(one)),
                      },
                      become('repaid', one),
                      become('cancelled', one),
                    ]
                  : undefined
              }
              empty={t('convertible.none', 'Money that becomes shares in a later round appears here')}
              columns={columns.open}
            />
            {ended.length > 0 && (
              <RegisterTable
                {...shared}
                title={t('convertible.ended', 'Convertibles that have ended')}
                rows={ended}
                menuOf={canEdit ? (one) => [one.status !== 'converted' && become('outstanding', one)] : undefined}
                empty=""
                columns={columns.ended}
              />
            )}
            {opened && <ConvertibleSheet one={opened} onClose={() => setOpenId(undefined)} />}
            {shares && <TransactionDialog start={shares} onClose={() => setShares(undefined)} />}
          </>
        )
      }}
    </QueryView>
  )
}

function useConvertibleColumns() {
  const { t } = useTranslation('equity')
  const { rate, count } = useShareFormat()
  const { nameOf } = useNameOptions()
  type Column = ComponentProps<typeof RegisterTable<ListedConvertible>>['columns'][number]
  const investor: Column = {
    id: 'investor',
    label: t('convertible.investor', 'Investor'),
    cell: (one) => one.investor.name,
  }
  const kind: Column = {
    id: 'kind',
    label: t('kind', 'Kind'),
    cell: ({ instrument_type }) => nameOf(instrumentTypes, instrument_type),
  }
  const amount: Column = {
    id: 'amount',
    label: t('convertible.amount', 'Amount'),
    isEnd: true,
    stays: true,
    cell: ({ principal_amount }) => <ShareAmount amount={principal_amount} />,
  }
  const open: Column[] = [
    investor,
    kind,
    {
      id: 'issued',
      label: t('convertible.issued', 'Issued on'),
      cell: ({ issue_date }) => <Day value={issue_date} />,
    },
    {
      id: 'cap',
      label: t('convertible.cap', 'Valuation cap'),
      isEnd: true,
      cell: ({ valuation_cap }) => <ShareAmount amount={valuation_cap} />,
    },
    {
      id: 'discount',
      label: t('convertible.discount', 'Discount'),
      isEnd: true,
      cell: ({ discount_rate }) => rate(discount_rate),
    },
    amount,
  ]
  const ended: Column[] = [
    investor,
    kind,
    {
      id: 'status',
      label: t('status', 'Status'),
      stays: true,
      cell: ({ status }) => <StateBadge states={convertibleStates} state={convertibleState(status)} stored={status} />,
    },
    {
      id: 'shares',
      label: t('shares', 'Shares'),
      isEnd: true,
      cell: ({ converted_shares, share_class }) =>
        converted_shares === null ? '—' : `${count(converted_shares)} ${share_class?.class_name ?? ''}`,
    },
    {
      id: 'day',
      label: t('day', 'Day'),
      isEnd: true,
      cell: ({ conversion_date }) => (conversion_date ? <Day value={conversion_date} /> : '—'),
    },
    amount,
  ]
  return { open, ended }
}

type Rate = 'interest_rate' | 'discount_rate' | 'principal_amount'

function ConvertibleSheet({ one, onClose }: { one: ListedConvertible; onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { canEdit } = useEquityRights()
  const { currency } = useRegister()
  const { nameOf, optionsOf } = useNameOptions()
  const { update, remove } = useConvertibleChanges()
  const save = (changes: Partial<ConvertibleInstrument>) => update.mutateAsync({ ...changes, id: one.id })
  const number = (name: Rate, unit: string) => ({
    value: one[name],
    min: 0,
    decimals: 2,
    unit,
    save: canEdit ? (value: number | null) => save({ [name]: value ?? 0 }) : undefined,
  })
  const right = (name: 'pro_rata_rights' | 'mfn_clause', label: string) => (
    <Switch
      label={label}
      disabled={!canEdit}
      value={one[name]}
      onChange={(isOn) => void save({ [name]: isOn }).catch(() => undefined)}
    />
  )
  return (
    <RegisterSheet
      title={one.instrument_name ?? one.investor.name}
      onDelete={canEdit ? () => remove.mutate([one.id]) : undefined}
      onClose={onClose}
    >
      <TextProperty
        label={t('name', 'Name')}
        value={one.instrument_name}
        save={canEdit ? (instrument_name) => save({ instrument_name }) : undefined}
      />
      <ChoiceProperty
        label={t('kind', 'Kind')}
        options={optionsOf(instrumentTypes)}
        value={one.instrument_type}
        show={(type) => nameOf(instrumentTypes, type)}
        save={canEdit ? (type) => save({ instrument_type: type ?? one.instrument_type }) : undefined}
      />
      <HolderProperty
        label={t('convertible.investor', 'Investor')}
        id={one.stakeholder_id}
        name={one.investor.name}
        save={canEdit ? (investor) => save({ stakeholder_id: investor ?? one.stakeholder_id }) : undefined}
      />
      {one.conversion_date && (
        <>
          <NumberProperty label={one.share_class?.class_name ?? t('shares', 'Shares')} value={one.converted_shares} />
          <NumberProperty
            label={t('pricePerShare', 'Price per share')}
            unit={` ${currency}`}
            decimals={6}
            value={one.conversion_price}
          />
          <DayProperty label={t('convertible.became', 'Became shares')} value={one.conversion_date} />
        </>
      )}
      <NumberProperty {...number('principal_amount', ` ${currency}`)} label={t('convertible.amount', 'Amount')} />
      <NumberProperty
        label={t('convertible.cap', 'Valuation cap')}
        min={0}
        decimals={2}
        unit={` ${currency}`}
        value={one.valuation_cap}
        save={canEdit ? (cap) => save({ valuation_cap: cap || null }) : undefined}
      />
      <NumberProperty {...number('discount_rate', '%')} max={100} label={t('convertible.discount', 'Discount')} />
      <NumberProperty
        {...number('interest_rate', '%')}
        max={100}
        label={t('convertible.interest', 'Interest a year')}
      />
      <DayProperty
        label={t('convertible.issued', 'Issued on')}
        value={one.issue_date}
        save={canEdit ? (day) => save({ issue_date: day ?? one.issue_date }) : undefined}
      />
      <DayProperty
        label={t('convertible.matures', 'Due on')}
        value={one.maturity_date}
        save={canEdit ? (maturity_date) => save({ maturity_date }) : undefined}
      />
      <LongTextProperty
        draftOf={one.id}
        label={t('notes', 'Notes')}
        value={one.notes}
        save={canEdit ? (notes) => save({ notes }) : undefined}
      />
      <div className="mt-4 grid gap-3">
        {right('pro_rata_rights', t('class.proRata', 'May buy their part of new shares'))}
        {right('mfn_clause', t('convertible.mfn', 'Gets better terms that others get'))}
      </div>
    </RegisterSheet>
  )
}
