import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NumberProperty, TextProperty } from '~/shared/records/properties'
import type { EquityPlan } from './equityData'
import { RegisterSheet } from './RegisterSheet'
import { useEquityRights, useRegister } from './useEquity'
import { usePlanChanges } from './useEquityRecords'

export function PoolSheet({ plan, onClose }: { plan: EquityPlan; onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { canEdit } = useEquityRights()
  const { currency } = useRegister()
  const { update, remove } = usePlanChanges()
  const save = (changes: Partial<EquityPlan>) => update.mutateAsync({ ...changes, id: plan.id })
  return (
    <RegisterSheet
      title={plan.name}
      onDelete={canEdit && plan.shares_granted === 0 ? () => remove.mutate([plan.id]) : undefined}
      onClose={onClose}
    >
      <TextProperty
        label={t('name', 'Name')}
        value={plan.name}
        check={(name) => (name ? undefined : t('pool.nameless', 'Give the pool a name'))}
        save={canEdit ? (name) => save({ name: name ?? '' }) : undefined}
      />
      <NumberProperty
        label={t('pool.size', 'Shares in the pool')}
        min={0}
        value={plan.total_shares_reserved}
        save={canEdit ? (size) => save({ total_shares_reserved: size ?? 0 }) : undefined}
      />
      <NumberProperty label={t('pool.granted', 'Granted')} value={plan.shares_granted} />
      <NumberProperty
        label={t('exercisePrice', 'Exercise price')}
        unit={` ${currency}`}
        min={0}
        decimals={6}
        value={plan.exercise_price}
        save={canEdit ? (exercise_price) => save({ exercise_price }) : undefined}
      />
    </RegisterSheet>
  )
}
