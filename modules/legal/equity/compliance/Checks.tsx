import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DayProperty, NumberProperty, TextProperty } from '~/shared/records/properties'
import { StateBadge } from '~/shared/records/states'
import { equityToday } from '~/modules/legal/equity/shares'
import { RegisterSheet } from '~/modules/legal/equity/RegisterSheet'
import { RegisterTable } from '~/modules/legal/equity/RegisterTable'
import { useEquityRights, useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { useComplianceChanges } from '~/modules/legal/equity/useEquityRecords'
import { checks, complianceStates, evaluateCheck, usualHolding, type CheckType, type StoredCheck } from './compliance'
import { useCheckFields } from './useCheckFields'

type Props = { type: CheckType; rows: StoredCheck[]; onAdd?: () => void }

/** The records of one check, each with where it stands today. */
export function Checks({ type, rows, onAdd }: Props) {
  const { t } = useTranslation('equity')
  const { currency } = useRegister()
  const { money, percent } = useShareFormat()
  const [openId, setOpenId] = useState<string>()
  const opened = rows.find(({ id }) => id === openId)
  const today = equityToday()
  const said = (row: StoredCheck) => {
    const { part, excess, months } = evaluateCheck(type, row, today)
    if (type === 'rule_701') {
      return t('compliance.usedOf', '{{part}} of {{limit}}', {
        part: percent(part * 100, 1),
        limit: money(row.exempt_limit ?? 0, currency),
      })
    }
    if (type === 'iso_100k') {
      return excess > 0
        ? t('compliance.excess', '{{amount}} count as non-qualified', { amount: money(excess, currency) })
        : money(row.iso_first_exercisable_value ?? 0, currency)
    }
    return t('compliance.held', '{{months}} of {{required}} months', {
      months,
      required: row.required_holding_months ?? usualHolding,
    })
  }
  return (
    <>
      <RegisterTable
        title={t(checks[type].title.key, checks[type].title.english)}
        add={onAdd && { label: t('compliance.add', 'Add record'), onClick: onAdd }}
        rows={rows}
        nameOf={({ name }) => name}
        onOpen={({ id }) => setOpenId(id)}
        empty={t(checks[type].text.key, checks[type].text.english)}
        columns={[
          { id: 'name', label: t('name', 'Name'), cell: ({ name }) => name },
          { id: 'said', label: t('compliance.stands', 'Where it stands'), isEnd: true, cell: said },
          {
            id: 'status',
            label: t('status', 'Status'),
            isEnd: true,
            stays: true,
            cell: (row) => {
              const { status } = evaluateCheck(type, row, today)
              return <StateBadge states={complianceStates} state={status} stored={status} />
            },
          },
        ]}
      />
      {opened && <CheckSheet type={type} check={opened} onClose={() => setOpenId(undefined)} />}
    </>
  )
}

type Amount = 'exempt_limit' | 'amount_used' | 'iso_first_exercisable_value'

function CheckSheet({ type, check, onClose }: { type: CheckType; check: StoredCheck; onClose: () => void }) {
  const { canEdit } = useEquityRights()
  const { currency } = useRegister()
  const { update, remove } = useComplianceChanges()
  const labels = useCheckFields()
  const saving =
    <Value,>(name: keyof StoredCheck) =>
    (value: Value) =>
      update.mutateAsync({ id: check.id, [name]: value })
  const amount = (name: Amount) => ({
    value: check[name],
    min: 0,
    decimals: 2,
    unit: ` ${currency}`,
    save: canEdit ? saving<number | null>(name) : undefined,
  })
  return (
    <RegisterSheet
      title={check.name}
      onDelete={canEdit ? () => remove.mutate([check.id]) : undefined}
      onClose={onClose}
    >
      <TextProperty
        label={labels.name}
        value={check.name}
        save={canEdit ? async (name) => (name ? saving('name')(name) : undefined) : undefined}
      />
      {type === 'rule_701' && (
        <>
          <NumberProperty {...amount('exempt_limit')} label={labels.limit} />
          <NumberProperty {...amount('amount_used')} label={labels.used} />
        </>
      )}
      {type === 'iso_100k' && <NumberProperty {...amount('iso_first_exercisable_value')} label={labels.value} />}
      {type === 'rule_144' && (
        <>
          <DayProperty
            label={labels.start}
            value={check.holding_start}
            save={canEdit ? saving('holding_start') : undefined}
          />
          <NumberProperty
            label={labels.months}
            min={0}
            max={120}
            value={check.required_holding_months}
            save={canEdit ? saving('required_holding_months') : undefined}
          />
        </>
      )}
    </RegisterSheet>
  )
}
