import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  ChoiceProperty,
  DayProperty,
  LongTextProperty,
  NumberProperty,
  TextProperty,
} from '~/shared/records/properties'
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
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { instrumentTypes } from './financing'
import { convertiblesQuery, type ListedConvertible } from './financingData'

export function Convertibles({ onAdd }: { onAdd?: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId } = useRegister()
  const { rate } = useShareFormat()
  const { nameOf } = useNameOptions()
  const [openId, setOpenId] = useState<string>()
  const convertibles = useQuery(convertiblesQuery(entityId))
  const opened = convertibles.data?.find(({ id }) => id === openId)
  return (
    <QueryView query={convertibles} errorTitle={t('convertible.allFailed', 'The convertibles could not be loaded')}>
      {(rows) => (
        <>
          <RegisterTable
            title={t('convertible.list', 'Convertibles')}
            add={onAdd && { label: t('convertible.add', 'Add convertible'), onClick: onAdd }}
            rows={rows}
            nameOf={({ investor }) => investor.name}
            onOpen={({ id }) => setOpenId(id)}
            empty={t('convertible.none', 'Money that becomes shares in a later round appears here')}
            columns={[
              { id: 'investor', label: t('convertible.investor', 'Investor'), cell: ({ investor }) => investor.name },
              {
                id: 'kind',
                label: t('kind', 'Kind'),
                cell: ({ instrument_type }) => nameOf(instrumentTypes, instrument_type),
              },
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
              {
                id: 'amount',
                label: t('convertible.amount', 'Amount'),
                isEnd: true,
                stays: true,
                cell: ({ principal_amount }) => <ShareAmount amount={principal_amount} />,
              },
            ]}
          />
          {opened && <ConvertibleSheet one={opened} onClose={() => setOpenId(undefined)} />}
        </>
      )}
    </QueryView>
  )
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
