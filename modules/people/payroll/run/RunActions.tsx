import { useQuery } from '@tanstack/react-query'
import { Calculator, Check, Landmark, Trash2, Undo2, Wallet, X } from 'lucide-react'
import { useNavigate } from 'react-router'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { writeExactly } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { payrollAddress } from '~/modules/people/payroll/payroll'
import { payRunQuery, type PayRun, readLeftOut } from '~/modules/people/payroll/payrollData'
import { usePayroll } from '~/modules/people/payroll/usePayroll'
import { useRunPapers } from './useRunPapers'

/** The next step of a run as its one main button, and the ways back behind the dots. */
export function RunActions({ run }: { run: PayRun }) {
  const { t, i18n } = useTranslation('payroll')
  const navigate = useNavigate()
  const { calculate, move, remove } = usePayroll()
  const isUnsure = useUnsureRun(run.id, move.error, move.submittedAt)
  const { status, needs_calculation } = run
  const moveTo = (next: string) => move.mutateAsync({ id: run.id, status: next }).catch(() => undefined)
  const isMoving = (next: string) => move.isPending && move.variables.status === next
  const lacksTable = readLeftOut(run.left_out).some(({ reason }) => reason === 'no_tax_table')

  const paid = {
    amount: writeExactly(run.total_net ?? 0, run.currency ?? 'USD', i18n.language),
    count: run.employee_count ?? 0,
  }
  const revert = async () => {
    const isSure = await askToConfirm({
      title: t('revertTitle', 'Revert this pay run to a draft?'),
      text:
        status === 'paid'
          ? t('revertPaidText', {
              defaultValue_one:
                '{{amount}} was paid to 1 person. Reverting takes no money back. They keep their payslip until this run is paid again.',
              defaultValue_other:
                '{{amount}} was paid to {{count}} people. Reverting takes no money back. They keep their payslips until this run is paid again.',
              ...paid,
            })
          : t('revertText', 'Its payslips, unpaid superannuation and commissions go back with it.'),
      action: t('revert', 'Revert to Draft'),
    })
    if (isSure) await moveTo('draft')
  }
  const discard = async () => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete this pay run?'),
      text: t('deleteText', 'Its figures are deleted. People keep the payslips that they could already read.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate(run.id, { onSuccess: () => void navigate(payrollAddress) })
  }
  const pay = async () => {
    const facts = {
      ...paid,
      day: run.payment_date ? writeDay(run.payment_date, i18n.language) : '—',
    }
    const isSure = await askToConfirm({
      title: t('payTitle', 'Mark {{amount}} as paid?', facts),
      text: t('payText', {
        defaultValue_one: '1 person gets it on {{day}}, and can read the payslip from now on.',
        defaultValue_other: '{{count}} people get it on {{day}}, and can read their payslips from now on.',
        ...facts,
      }),
      action: t('payAction', 'Mark as paid'),
      danger: false,
    })
    if (isSure) await moveTo('paid')
  }
  const isCalculated = status === 'pending_approval'
  const papers = useRunPapers(run)
  const isPhone = useIsMobile()
  const entries: MenuEntry[] = [
    isCalculated && {
      label: t('calculateAgain', 'Calculate again'),
      icon: Calculator,
      onSelect: () => calculate.mutate(run.id),
    },
    isCalculated && isPhone && { label: t('reject', 'Reject'), icon: X, onSelect: () => void moveTo('rejected') },
    status === 'approved' && {
      label: t('processPayment', 'Payment is under way'),
      icon: Landmark,
      onSelect: () => void moveTo('processing'),
    },
    ...papers.entries,
    'line',
    !['draft', 'calculating'].includes(status) && {
      label: t('revert', 'Revert to Draft'),
      icon: Undo2,
      onSelect: () => void revert(),
    },
    'line',
    ['draft', 'rejected', 'cancelled'].includes(status) && {
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => void discard(),
    },
  ]

  const mustCalculate = ['draft', 'calculating', 'rejected'].includes(status) || (isCalculated && needs_calculation)
  return (
    <>
      <MoreMenu entries={entries} loading={papers.isWriting} />
      {papers.dialog}
      {isCalculated && !isPhone && (
        <Button loading={isMoving('rejected')} onClick={() => moveTo('rejected')}>
          {t('reject', 'Reject')}
        </Button>
      )}
      {isUnsure ? (
        <Button variant="primary" loading>
          {t('checking', 'Checking the run')}
        </Button>
      ) : mustCalculate ? (
        <Button
          variant="primary"
          icon={Calculator}
          loading={calculate.isPending}
          onClick={() => calculate.mutate(run.id)}
        >
          {run.calculated_at ? t('calculateAgain', 'Calculate again') : t('calculate', 'Calculate')}
        </Button>
      ) : isCalculated ? (
        <Button
          variant="primary"
          icon={Check}
          disabled={lacksTable || run.employee_count === 0}
          loading={isMoving('approved') || calculate.isPending}
          onClick={() => moveTo('approved')}
        >
          {t('approve', 'Approve')}
        </Button>
      ) : (
        (status === 'approved' || status === 'processing') && (
          <Button variant="primary" icon={Wallet} loading={isMoving('paid')} onClick={pay}>
            {t('pay', 'Pay')}
          </Button>
        )
      )}
    </>
  )
}

/** After a lost answer nobody knows whether the run has moved on. It is asked until it tells, before anything is offered again. */
function useUnsureRun(id: string, error: unknown, sentAt: number): boolean {
  const isLost = isNetworkFailure(error)
  const query = payRunQuery(useWorkspaceId(), id)
  const { dataUpdatedAt } = useQuery({
    ...query,
    refetchInterval: ({ state }) => (isLost && state.dataUpdatedAt <= sentAt ? 2000 : false),
  })
  return isLost && dataUpdatedAt <= sentAt
}
