import { useQuery } from '@tanstack/react-query'
import { CalendarCheck, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate } from 'react-router'
import { useBillRights } from '~/modules/finance/bills/useBills'
import { BillsPage } from '~/modules/finance/services/bills/BillsPage'
import { Amount, AmountWithLeft } from '~/modules/finance/services/cells'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { DataTable } from '~/shared/ui/DataTable'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { runsQuery, type ListedRun } from './runsData'

export function PaymentRunsScreen() {
  const { t } = useTranslation('bills')
  const navigate = useNavigate()
  const runs = useQuery(runsQuery(useWorkspaceId()))
  const { canEdit } = useBillRights()
  const add = canEdit && (
    <HeaderButton
      icon={Plus}
      label={t('runs.newTitle', 'New Payment Run')}
      onClick={() => void navigate('/finance/payment-runs/new')}
    />
  )
  return (
    <BillsPage actions={add}>
      <LedgerView
        query={runs}
        errorTitle={t('runs.failed', 'Payment runs could not be loaded')}
        empty={
          <EmptyState
            icon={CalendarCheck}
            title={t('runs.empty', 'No payment runs yet')}
            text={t('runs.use', 'Choose the bills that are due, and pay them together on one day')}
            actions={add}
          />
        }
      >
        {(rows) => <RunTable runs={rows} />}
      </LedgerView>
    </BillsPage>
  )
}

/** What each day takes, and how much of it is still to be paid. */
function RunTable({ runs }: { runs: ListedRun[] }) {
  const { t, i18n } = useTranslation('bills')
  const addressOf = ({ id }: ListedRun) => `/finance/payment-runs/${id}`
  const leftOf = ({ total_amount, paid_amount }: ListedRun) => total_amount - paid_amount
  const countOf = ({ lines }: ListedRun) => lines[0]?.count ?? 0
  const nameOf = ({ run_date }: ListedRun) => writeDay(run_date, i18n.language)
  const billsOf = (run: ListedRun) =>
    t('runs.bills', { defaultValue_one: '1 bill', defaultValue_other: '{{count}} bills', count: countOf(run) })
  return (
    <DataTable
      label={t('tabs.runs', 'Payment runs')}
      rows={runs}
      nameOf={nameOf}
      columns={[
        {
          id: 'day',
          label: t('runs.day', 'Pay on'),
          width: 160,
          sortBy: ({ run_date }) => run_date,
          cell: (run) => (
            <Link to={addressOf(run)} className="ring-inset-focus font-medium">
              {nameOf(run)}
            </Link>
          ),
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 130,
          stays: true,
          cell: (run) => <RunBadge run={run} />,
        },
        { id: 'bills', label: t('nav:bills', 'Bills'), width: 100, sortBy: countOf, cell: billsOf },
        {
          id: 'person',
          label: t('runs.madeBy', 'Made by'),
          width: 180,
          cell: ({ created_by }) => created_by && <Person id={created_by} />,
        },
        {
          id: 'left',
          label: t('runs.left', 'Still to pay'),
          width: 130,
          isEnd: true,
          sortBy: leftOf,
          cell: (run) => <Amount value={leftOf(run)} currency={run.currency} />,
        },
        {
          id: 'total',
          label: t('runs.total', 'In all'),
          width: 130,
          isEnd: true,
          stays: true,
          sortBy: ({ total_amount }) => total_amount,
          cell: (run) => <Amount value={run.total_amount} currency={run.currency} />,
        },
      ]}
      listRow={(run) => ({
        href: addressOf(run),
        title: nameOf(run),
        end: <AmountWithLeft total={run.total_amount} left={leftOf(run)} currency={run.currency} />,
        detail: billsOf(run),
        badge: <RunBadge run={run} />,
      })}
    />
  )
}

export function RunBadge({ run }: { run: { status: string; paid_amount: number } }) {
  const { t } = useTranslation('bills')
  if (run.status === 'paid') return <StatusBadge status="paid" />
  return run.paid_amount > 0 ? (
    <StatusBadge status="partial" label={t('runs.partly', 'Partly paid')} variant="amber" />
  ) : (
    <StatusBadge status="draft" label={t('runs.open', 'Open')} variant="blue" />
  )
}
