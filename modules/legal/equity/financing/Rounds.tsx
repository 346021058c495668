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
import { Property } from '~/shared/ui/Property'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { FinancingRound } from '~/modules/legal/equity/equityData'
import { HolderProperty, ShareClassProperty } from '~/modules/legal/equity/registerProperties'
import { RegisterSheet } from '~/modules/legal/equity/RegisterSheet'
import { RegisterTable } from '~/modules/legal/equity/RegisterTable'
import { ShareAmount } from '~/modules/legal/equity/ShareAmount'
import { useEquityRights, useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { useRoundChanges } from '~/modules/legal/equity/useEquityRecords'
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { roundStates, roundTypes } from './financing'
import { roundsQuery, type ListedRound } from './financingData'

function RoundBadge({ status }: { status: string }) {
  const { t } = useTranslation('equity')
  const known = roundStates[status]
  return <StatusBadge status={status} label={known && t(known.label.key, known.label.english)} variant={known?.tone} />
}

export function Rounds({ onAdd }: { onAdd?: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId } = useRegister()
  const { nameOf } = useNameOptions()
  const [openId, setOpenId] = useState<string>()
  const rounds = useQuery(roundsQuery(entityId))
  const opened = rounds.data?.find(({ id }) => id === openId)
  return (
    <QueryView query={rounds} errorTitle={t('round.allFailed', 'The rounds could not be loaded')}>
      {(rows) => (
        <>
          <RegisterTable
            title={t('round.list', 'Rounds')}
            add={onAdd && { label: t('round.add', 'Add round'), onClick: onAdd }}
            rows={rows}
            nameOf={({ round_name }) => round_name}
            onOpen={({ id }) => setOpenId(id)}
            empty={t('round.none', 'Rounds in which investors buy new shares appear here')}
            columns={[
              { id: 'name', label: t('name', 'Name'), cell: ({ round_name }) => round_name },
              { id: 'kind', label: t('kind', 'Kind'), cell: ({ round_type }) => nameOf(roundTypes, round_type) },
              {
                id: 'status',
                label: t('status', 'Status'),
                stays: true,
                cell: ({ status }) => <RoundBadge status={status} />,
              },
              { id: 'lead', label: t('round.lead', 'Lead investor'), cell: ({ lead }) => lead?.name },
              {
                id: 'closes',
                label: t('round.closes', 'Closes'),
                cell: ({ close_date }) => <Day value={close_date} />,
              },
              {
                id: 'raised',
                label: t('round.raised', 'Raised'),
                isEnd: true,
                stays: true,
                cell: ({ amount_raised }) => <ShareAmount amount={amount_raised} />,
              },
              {
                id: 'worth',
                label: t('round.postMoney', 'Post-money'),
                isEnd: true,
                cell: ({ post_money_valuation }) => <ShareAmount amount={post_money_valuation} />,
              },
            ]}
          />
          {opened && <RoundSheet round={opened} onClose={() => setOpenId(undefined)} />}
        </>
      )}
    </QueryView>
  )
}

type Amount = 'target_raise' | 'pre_money_valuation' | 'price_per_share'

function RoundSheet({ round, onClose }: { round: ListedRound; onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { canEdit } = useEquityRights()
  const { currency } = useRegister()
  const { money } = useShareFormat()
  const { optionsOf, nameOf } = useNameOptions()
  const { update, remove } = useRoundChanges()
  const save = (changes: Partial<FinancingRound>) => update.mutateAsync({ ...changes, id: round.id })
  const amount = (name: Amount) => ({
    value: round[name],
    min: 0,
    decimals: name === 'price_per_share' ? 6 : 2,
    unit: ` ${currency}`,
    save: canEdit ? (value: number | null) => save({ [name]: value || null }) : undefined,
  })
  const day = (name: 'open_date' | 'close_date') => ({
    value: round[name],
    save: canEdit ? (value: string | null) => save({ [name]: value }) : undefined,
  })
  return (
    <RegisterSheet
      title={round.round_name}
      onDelete={canEdit ? () => remove.mutate([round.id]) : undefined}
      onClose={onClose}
    >
      <TextProperty
        label={t('name', 'Name')}
        value={round.round_name}
        check={(name) => (name ? undefined : t('round.nameless', 'Give the round a name'))}
        save={canEdit ? (name) => save({ round_name: name ?? '' }) : undefined}
      />
      <ChoiceProperty
        label={t('kind', 'Kind')}
        options={optionsOf(roundTypes)}
        value={round.round_type}
        show={(value) => nameOf(roundTypes, value)}
        save={canEdit ? (round_type) => save({ round_type: round_type ?? 'seed' }) : undefined}
      />
      <ChoiceProperty
        label={t('status', 'Status')}
        options={Object.entries(roundStates).map(([value, { label, tone }]) => ({
          value,
          label: t(label.key, label.english),
          tone,
        }))}
        value={round.status}
        show={(value) => <RoundBadge status={value ?? round.status} />}
        save={canEdit ? (status) => save({ status: status ?? 'planned' }) : undefined}
      />
      <NumberProperty {...amount('target_raise')} label={t('round.target', 'Target')} />
      <NumberProperty
        label={t('round.raised', 'Raised')}
        min={0}
        decimals={2}
        unit={` ${currency}`}
        value={round.amount_raised}
        save={canEdit ? (raised) => save({ amount_raised: raised ?? 0 }) : undefined}
      />
      <NumberProperty {...amount('pre_money_valuation')} label={t('round.preMoney', 'Pre-money')} />
      <Property
        label={t('round.postMoney', 'Post-money')}
        value={round.post_money_valuation}
        show={(worth) => worth !== null && money(worth, currency)}
      />
      <NumberProperty {...amount('price_per_share')} label={t('pricePerShare', 'Price per share')} />
      <ShareClassProperty
        label={t('class.title', 'Class')}
        id={round.share_class_id}
        save={canEdit ? (share_class_id) => save({ share_class_id }) : undefined}
      />
      <HolderProperty
        label={t('round.lead', 'Lead investor')}
        id={round.lead_investor_id}
        name={round.lead?.name}
        save={canEdit ? (lead_investor_id) => save({ lead_investor_id }) : undefined}
      />
      <DayProperty {...day('open_date')} label={t('round.opens', 'Opens')} />
      <DayProperty {...day('close_date')} label={t('round.closes', 'Closes')} />
      <LongTextProperty
        draftOf={round.id}
        label={t('notes', 'Notes')}
        value={round.notes}
        save={canEdit ? (notes) => save({ notes }) : undefined}
      />
    </RegisterSheet>
  )
}
