import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import type { PayRun, ShownLeftOut } from '~/modules/people/payroll/payrollData'
import { usePayroll } from '~/modules/people/payroll/usePayroll'

/** The hours of somebody who has handed in none. The run is calculated with them at once. */
export function TypedHours({ run, person, onClose }: { run: PayRun; person: ShownLeftOut; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const { setVariablePay, calculate } = usePayroll()
  const [hours, setHours] = useState<number | null>(null)
  const [isTried, setTried] = useState(false)
  const save = async () => {
    setTried(true)
    if (!hours) return
    const employeeId = person.employee_id
    await setVariablePay.mutateAsync({ runId: run.id, employeeId, bonusAmount: 0, commissionAmount: 0, hours })
    await calculate.mutateAsync(run.id)
    onClose()
  }
  return (
    <Dialog
      size="sm"
      title={t('hoursOf', 'Hours of {{name}}', { name: person.name })}
      onClose={onClose}
      action={{
        label: t('calculateAgain', 'Calculate again'),
        loading: setVariablePay.isPending || calculate.isPending,
        onClick: () => void save().catch(() => undefined),
      }}
    >
      <NumberField
        required
        min={0}
        decimals={2}
        label={t('line.hours', 'Hours')}
        value={hours}
        onChange={setHours}
        problem={isTried && !hours ? t('noHoursTyped', 'Enter the hours of this period') : undefined}
      />
    </Dialog>
  )
}
