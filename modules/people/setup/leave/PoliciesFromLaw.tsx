import { useState } from 'react'
import { leaveTypes, type LeaveType } from '~/modules/people/services/leaveTypes'
import { useSetupRows } from '~/modules/people/setup/useSetupRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { daysOfAward, policyFormOf } from './policies'
import type { Award } from './useRegulations'

type Props = {
  award: Award
  /** Kinds of leave that have their rules already. These stay. */
  taken: string[]
  onClose: () => void
}

/** The days that the law grants, to be looked through and kept as rules. */
export function PoliciesFromLaw({ award, taken, onClose }: Props) {
  const { t } = useTranslation('hrSetup')
  const { save } = useSetupRows('leave_policies')
  const [rows, setRows] = useState(() =>
    (Object.entries(daysOfAward(award)) as [LeaveType, number][]).flatMap(([leave_type, days]) =>
      days > 0 && !taken.includes(leave_type)
        ? [{ id: crypto.randomUUID(), leave_type, days: days as number | null }]
        : [],
    ),
  )
  const keep = () => {
    const carry_over_max = award.carry_over_allowed ? award.max_carry_over_days : 0
    const policies = rows.map(({ id, leave_type, days }) => ({
      ...policyFormOf(),
      id,
      leave_type,
      name: t(leaveTypes[leave_type].key, leaveTypes[leave_type].english),
      default_days: days,
      accrual_type: leave_type === 'annual' ? award.accrual_method : 'annual',
      carry_over_max: leave_type === 'annual' ? carry_over_max : null,
      prorate_first_year: leave_type === 'annual',
    }))
    save.mutate(policies, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('law.title', 'What the law grants')}
      text={t(
        'law.source',
        '{{name}}, as we knew it in {{year}}. These days are a starting point: check them against the current law, and change what differs.',
        { name: award.award_name, year: String(award.year) },
      )}
      onClose={onClose}
      action={{
        label: t('law.keep', 'Keep these rules'),
        loading: save.isPending,
        disabled: rows.length === 0,
        onClick: keep,
      }}
    >
      {rows.length === 0 && (
        <p className="text-sm text-muted-foreground">
          {t('law.allThere', 'Every kind of leave already has its rules.')}
        </p>
      )}
      <div className="grid gap-4 sm:grid-cols-2">
        {rows.map((row) => (
          <NumberField
            key={row.id}
            min={0}
            max={366}
            decimals={1}
            label={t(leaveTypes[row.leave_type].key, leaveTypes[row.leave_type].english)}
            unit={t('days', 'days')}
            value={row.days}
            onChange={(days) => setRows((all) => all.map((one) => (one.id === row.id ? { ...one, days } : one)))}
          />
        ))}
      </div>
    </Dialog>
  )
}
