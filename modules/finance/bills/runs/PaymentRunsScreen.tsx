import { useQuery } from '@tanstack/react-query'
import { CalendarCheck, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate } from 'react-router'
import { useBillRights } from '~/modules/finance/bills/useBills'
import { BillsPage } from '~/modules/finance/services/bills/BillsPage'
import { Amount } from '~/modules/finance/services/cells'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { runsQuery } from './runsData'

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
    <BillsPage scrolls actions={add}>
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
        {(rows) => (
          <ul className="divide-y border-b">
            {rows.map((run) => (
              <li key={run.id}>
                <Link
                  to={`/finance/payment-runs/${run.id}`}
                  className="ring-inset-focus flex items-center gap-4 px-4 py-3 text-sm hover:bg-hover md:px-6"
                >
                  <span className="min-w-0 flex-1">
                    <span className="block font-medium">
                      <Day value={run.run_date} />
                    </span>
                    <span className="text-xs text-muted-foreground">
                      {t('runs.bills', {
                        defaultValue_one: '1 bill',
                        defaultValue_other: '{{count}} bills',
                        count: run.lines[0]?.count ?? 0,
                      })}
                    </span>
                  </span>
                  <RunBadge run={run} />
                  <span className="min-w-28 text-end font-medium">
                    <Amount value={run.total_amount} currency={run.currency} />
                  </span>
                </Link>
              </li>
            ))}
          </ul>
        )}
      </LedgerView>
    </BillsPage>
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
