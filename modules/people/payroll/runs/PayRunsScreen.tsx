import { useQuery } from '@tanstack/react-query'
import { Plus, Wallet } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useSumFigure } from '~/shared/records/MoneySums'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { writeExactly } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { useToday } from '~/shared/ui/useToday'
import { payRunAddress } from '~/modules/people/payroll/payroll'
import { periodName } from '~/packages/core/payroll/periodName'
import { PayrollPage } from '~/modules/people/payroll/PayrollPage'
import { type ListedRun, payRunsQuery } from '~/modules/people/payroll/payrollData'
import { RunBadge } from './RunBadge'
import { NewPayRun } from './NewPayRun'
import { OffCyclePay } from './OffCyclePay'
import { payrollOverviewStats } from './payrollOverviewStats'

/** All pay runs, the latest first. */
export function PayRunsScreen() {
  const { t } = useTranslation('payroll')
  const [opened, setOpened] = useState<'run' | 'single'>()
  return (
    <PayrollPage
      scrolls={false}
      actions={
        <>
          <MoreMenu
            entries={[
              {
                label: t('single.new', 'Pay one person outside the cycle'),
                icon: Wallet,
                onSelect: () => setOpened('single'),
              },
            ]}
          />
          <HeaderButton icon={Plus} label={t('newPayRun', 'New Pay Run')} onClick={() => setOpened('run')} />
        </>
      }
    >
      <QueryView
        query={useQuery(payRunsQuery(useWorkspaceId()))}
        errorTitle={t('failed', 'Pay runs could not be loaded')}
        empty={
          <EmptyState
            icon={Wallet}
            title={t('noPayRunsYet', 'No pay runs yet')}
            text={t('use', 'A pay run works out what everybody gets for a month or a week, and keeps their payslips')}
            actions={
              <Button variant="primary" icon={Plus} onClick={() => setOpened('run')}>
                {t('createFirstPayRun', 'Create your first pay run')}
              </Button>
            }
          />
        }
      >
        {(runs) => (
          <>
            <PayFigures runs={runs} />
            <RunTable runs={runs} />
          </>
        )}
      </QueryView>
      {opened === 'run' && <NewPayRun onClose={() => setOpened(undefined)} />}
      {opened === 'single' && <OffCyclePay onClose={() => setOpened(undefined)} />}
    </PayrollPage>
  )
}

function PayFigures({ runs }: { runs: ListedRun[] }) {
  const { t, i18n } = useTranslation('payroll')
  const sumFigure = useSumFigure()
  const stats = payrollOverviewStats(runs, useToday())
  return (
    <div className="pt-4">
      <FigureStrip
        figures={[
          sumFigure(t('stats.gross', 'Gross this year'), stats.ytdGross),
          sumFigure(t('stats.net', 'Net this year'), stats.ytdNet),
          {
            label: t('stats.next', 'Next payment date'),
            value: stats.nextPayDate ? writeDay(stats.nextPayDate, i18n.language) : '—',
          },
          { label: t('stats.people', 'Paid last'), value: stats.employeesOnPayroll.toLocaleString(i18n.language) },
        ]}
      />
    </div>
  )
}

function RunTable({ runs }: { runs: ListedRun[] }) {
  const { t, i18n } = useTranslation('payroll')
  const { language } = i18n
  const nameOf = (run: ListedRun) => run.employee?.legal_name ?? periodName(run, language)
  const money = (amount: number | null, { currency }: ListedRun) =>
    amount === null ? null : <bdi>{writeExactly(amount, currency ?? 'USD', language)}</bdi>
  const day = ({ payment_date }: ListedRun) => payment_date && writeDay(payment_date, language)
  const people = ({ employee_count: count }: ListedRun) =>
    count === null
      ? ''
      : t('employeesCount', { defaultValue_one: '1 person', defaultValue_other: '{{count}} people', count })
  return (
    <DataTable
      label={t('tabs.runs', 'Pay runs')}
      rows={runs}
      nameOf={nameOf}
      columns={[
        {
          id: 'name',
          label: t('column.period', 'Period'),
          width: 200,
          cell: (run) => (
            <Link to={payRunAddress(run.id)} className="touch-target relative font-medium hover:underline">
              {nameOf(run)}
            </Link>
          ),
        },
        {
          id: 'status',
          label: t('column.status', 'Status'),
          width: 200,
          stays: true,
          cell: (run) => <RunBadge run={run} />,
        },
        {
          id: 'company',
          label: t('column.company', 'Entity'),
          width: 180,
          cell: ({ company }) => company?.entity_name,
        },
        { id: 'day', label: t('column.payment', 'Payment date'), width: 130, cell: day },
        { id: 'people', label: t('column.people', 'People'), width: 110, cell: people },
        {
          id: 'gross',
          label: t('column.gross', 'Gross'),
          width: 130,
          isEnd: true,
          cell: (run) => money(run.total_gross, run),
        },
        {
          id: 'net',
          label: t('column.net', 'Net'),
          width: 130,
          isEnd: true,
          stays: true,
          cell: (run) => money(run.total_net, run),
        },
      ]}
      listRow={(run) => ({
        href: payRunAddress(run.id),
        title: nameOf(run),
        end: money(run.total_net, run),
        detail: [run.company?.entity_name, people(run)].filter(Boolean).join(' · '),
        badge: <RunBadge run={run} />,
      })}
    />
  )
}
