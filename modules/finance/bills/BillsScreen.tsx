import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck, Download, Plus, Receipt, Repeat2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { BillBadge, DueDay } from '~/modules/finance/services/bills/BillCells'
import { BillsPage } from '~/modules/finance/services/bills/BillsPage'
import { allBills, billList, billStates, supplierOf, type BillState } from '~/modules/finance/services/bills/bills'
import { AmountWithLeft } from '~/modules/finance/services/cells'
import { useSumFigure } from '~/shared/records/MoneySums'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { useToday } from '~/shared/ui/useToday'
import { billColumns } from './billColumns'
import { billsPageQuery, billSumsQuery } from './billsData'
import { RecurringBills } from './RecurringBills'
import { RecurringBillSuggestions } from './RecurringBillSuggestions'
import { useBillRights, useBills } from './useBills'

export function BillsScreen() {
  const { t } = useTranslation('bills')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const today = useToday()
  const control = useRecordList(billList)
  const { state, setFilter, isNarrowed } = control
  const page = useQuery(billsPageQuery(workspaceId, today, state, selectedEntityId))
  const { data: sums } = useQuery(billSumsQuery(workspaceId, today, selectedEntityId))
  const { canEdit } = useBillRights()
  const { approve } = useBills()
  const [showsPlans, setShowsPlans] = useState(false)
  const chosen = (state.filters.state?.[0] ?? 'all') as 'all' | BillState
  const save = useMutation({
    mutationFn: async () => {
      const { exportBills } = await import('./exportBills')
      await exportBills({ workspaceId, today, state, entityId: selectedEntityId }, t)
    },
    meta: { failureTitle: t('notExported', 'The list could not be exported') },
  })
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('newTitle', 'New Bill')} onClick={() => void navigate(`${billList.href}/new`)} />
  )
  const counts = sums && countStates(sums)
  return (
    <BillsPage
      actions={
        <>
          <IconButton icon={Repeat2} label={t('plans.title', 'Recurring bills')} onClick={() => setShowsPlans(true)} />
          <IconButton
            icon={Download}
            label={t('export', 'Export CSV')}
            disabled={save.isPending}
            onClick={() => save.mutate()}
          />
          {add}
        </>
      }
    >
      <div className="pt-3">
        <BillFigures sums={sums} />
      </div>
      <RecurringBillSuggestions />
      <StatePills
        states={billStates}
        all={allBills}
        value={chosen}
        onChange={(next) => setFilter('state', next === 'all' ? [] : [next])}
        counts={counts}
      />
      <ListBar control={control} searchLabel={t('search', 'Search bills')} columns={billColumns} without={['state']} />
      <RecordTable
        control={control}
        query={page}
        columns={billColumns}
        total={isNarrowed ? undefined : counts?.all}
        label={t('nav:bills', 'Bills')}
        nameOf={(bill) => bill.bill_number ?? ''}
        menuOf={
          canEdit
            ? (bill) => [
                bill.status === 'draft' && {
                  label: t('approve', 'Approve'),
                  icon: CircleCheck,
                  onSelect: () => approve.mutate(bill.id),
                },
              ]
            : undefined
        }
        listRow={(bill) => ({
          href: `${billList.href}/${bill.id}`,
          mark: <Avatar name={supplierOf(bill)} url={bill.company?.logo_url} size={36} shape="square" />,
          title: supplierOf(bill) || (bill.bill_number ?? ''),
          end: <AmountWithLeft total={bill.total} left={bill.amount_due} currency={bill.currency} />,
          detail: (
            <>
              {bill.bill_number} · <DueDay bill={bill} />
            </>
          ),
          badge: <BillBadge bill={bill} />,
        })}
        empty={
          <EmptyState
            icon={Receipt}
            title={t('empty', 'No bills yet')}
            text={t('use', 'Enter what your suppliers ask for, approve it, and pay it on time')}
            actions={add}
          />
        }
        noMatch={t('noMatch', 'No bills match')}
        failed={t('failed', 'Bills could not be loaded')}
      />
      {showsPlans && <RecurringBills onClose={() => setShowsPlans(false)} />}
    </BillsPage>
  )
}

type BillSum = { state: string; currency: string; bill_count: number; amount_due: number }

function countStates(sums: BillSum[]): Partial<Record<'all' | BillState, number>> {
  const counts: Partial<Record<string, number>> = { all: 0 }
  for (const { state, bill_count } of sums) {
    counts[state] = (counts[state] ?? 0) + bill_count
    counts.all = (counts.all ?? 0) + bill_count
  }
  return counts
}

/** What is owed, and how much of it is late. Each currency by itself. */
function BillFigures({ sums }: { sums: BillSum[] | undefined }) {
  const { t } = useTranslation('bills')
  const sumFigure = useSumFigure(useBooksCurrency())
  const sumOf = (...states: BillState[]) => {
    if (!sums) return undefined
    const found: Record<string, number> = {}
    for (const { state, currency, amount_due } of sums) {
      if (states.includes(state as BillState)) found[currency] = (found[currency] ?? 0) + amount_due
    }
    return found
  }
  return (
    <FigureStrip
      figures={[
        sumFigure(t('figures.toPay', 'To pay'), sumOf('approved', 'awaiting_payment', 'overdue')),
        sumFigure(t('figures.late', 'Past due'), sumOf('overdue')),
        sumFigure(t('figures.drafts', 'To approve'), sumOf('draft')),
      ]}
    />
  )
}
