import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleMinus, Plus } from 'lucide-react'
import { useState } from 'react'
import { SetupRow } from '~/modules/people/services/SetupRow'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { PayrollPage } from '~/modules/people/payroll/PayrollPage'
import { DeductionDialog } from './DeductionDialog'

const deductionsQuery = (workspaceId: string) =>
  backendQuery(['employee_deductions', workspaceId], () =>
    backendClient
      .from('employee_deductions')
      .select('*, employee:employees(id, legal_name, salary_currency)')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .limit(1000),
  )

export type StandingDeduction = AnswerOf<typeof deductionsQuery>[number]

/** What is taken from people's pay each time. */
export function PayDeductionsScreen() {
  const { t, i18n } = useTranslation('payroll')
  const [opened, setOpened] = useState<StandingDeduction | 'new'>()
  const refresh = useTableRefresh()
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('employee_deductions', id),
    onSuccess: () => refresh('employee_deductions', 'pay_runs'),
    meta: { failureTitle: t('notDeletedDeduction', 'The deduction could not be deleted') },
  })
  const textOf = ({ employee, amount, percentage, is_pretax }: StandingDeduction) =>
    [
      employee?.legal_name,
      amount !== null && writeExactly(amount, employee?.salary_currency ?? 'USD', i18n.language),
      percentage !== null &&
        (percentage / 100).toLocaleString(i18n.language, { style: 'percent', maximumFractionDigits: 2 }),
      is_pretax && t('deduction.pretax', 'before tax'),
    ]
      .filter(Boolean)
      .join(' · ')
  const add = <HeaderButton icon={Plus} label={t('deduction.new', 'New Deduction')} onClick={() => setOpened('new')} />
  return (
    <PayrollPage actions={add}>
      <QueryView
        query={useQuery(deductionsQuery(useWorkspaceId()))}
        errorTitle={t('deduction.failed', 'The deductions could not be loaded')}
        empty={
          <EmptyState
            icon={CircleMinus}
            title={t('deduction.empty', 'No deductions yet')}
            text={t('deduction.use', 'A pension or a loan is taken from the pay each time, until you stop it')}
            actions={add}
          />
        }
      >
        {(rows) => (
          <ul className="divide-y border-b md:px-2">
            {rows.map((row) => (
              <SetupRow
                key={row.id}
                name={row.name}
                text={textOf(row)}
                onEdit={() => setOpened(row)}
                onDelete={() => remove.mutate(row.id)}
              />
            ))}
          </ul>
        )}
      </QueryView>
      {opened && (
        <DeductionDialog deduction={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />
      )}
    </PayrollPage>
  )
}
