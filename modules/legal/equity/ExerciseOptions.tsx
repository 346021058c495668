import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { exercisable } from './equity'
import type { ListedGrant } from './equityData'
import { equityToday } from './shares'
import { useRegister, useShareFormat } from './useEquity'
import { useEquityGrants } from './useEquityGrants'

/** Vested options become shares of their holder. */
export function ExerciseOptions({ grant, onClose }: { grant: ListedGrant; onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { currency } = useRegister()
  const { count, money } = useShareFormat()
  const { exerciseOptions } = useEquityGrants()
  /** Sent again after a lost answer it is the same exercise. */
  const [id] = useState(() => crypto.randomUUID())
  const free = exercisable(grant)
  const form = useForm({ shares: null as number | null, date: equityToday() as string | null }, ({ shares }) => ({
    shares: !shares
      ? t('sharesMissing', 'Enter the number of shares')
      : shares > free && t('grant.notVested', 'Only {{shares}} can be exercised now', { shares: count(free) }),
  }))
  const { shares, date } = form.values
  const save = () =>
    form.check() &&
    exerciseOptions.mutate(
      { id, grantId: grant.id, shares: shares ?? 0, date: date ?? equityToday() },
      { onSuccess: onClose },
    )
  return (
    <Dialog
      title={t('grant.exerciseTitle', 'Record Exercise')}
      text={t('grant.exerciseText', '{{shares}} options can be exercised now', { shares: count(free) })}
      action={{
        label: t('grant.exercise', 'Record exercise'),
        onClick: () => void save(),
        loading: exerciseOptions.isPending,
      }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <NumberField
          required
          label={t('shares', 'Shares')}
          min={0}
          decimals={0}
          help={
            shares && grant.exercise_price
              ? t('grant.toPay', 'They cost {{amount}}', { amount: money(shares * grant.exercise_price, currency) })
              : undefined
          }
          {...form.field('shares', 'at once')}
        />
        <DatePicker label={t('day', 'Day')} {...form.field('date')} />
      </div>
    </Dialog>
  )
}
