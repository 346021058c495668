import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { ChartNoAxesGantt, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SalesPage } from '~/modules/finance/invoices/SalesPage'
import { useInvoiceRights } from '~/modules/finance/invoices/useInvoiceRights'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useSumFigure } from '~/shared/records/MoneySums'
import { addTo, type Sums } from '~/shared/records/sums'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { Progress } from '~/shared/ui/Progress'
import { useToday } from '~/shared/ui/useToday'
import { earnedOn, partOfMonth } from './revenue'
import { deleteSchedule, revenueSchedulesQuery, type RevenueSchedule } from './revenueData'
import { RevenueScheduleDialog } from './RevenueScheduleDialog'
import { MarkedText } from '~/shared/ui/MarkedText'

/** What is earned of contracts as of today. */
export function RevenueScreen() {
  const { t } = useTranslation('finance')
  const today = useToday()
  const { selectedEntityId } = useSelectedEntity()
  const schedules = useQuery(revenueSchedulesQuery(useWorkspaceId(), selectedEntityId))
  const { keepsBooks } = useInvoiceRights()
  const [isNew, setNew] = useState(false)
  const sumFigure = useSumFigure(useBooksCurrency())
  const [earned, deferred]: [Sums, Sums] = [{}, {}]
  for (const schedule of schedules.data ?? []) {
    const now = earnedOn(schedule, today)
    addTo(earned, schedule.currency ?? 'USD', now.recognized)
    addTo(deferred, schedule.currency ?? 'USD', now.deferred)
  }
  const add = keepsBooks && (
    <Button variant="primary" icon={Plus} onClick={() => setNew(true)}>
      {t('revenueSchedules.newTitle', 'Spread Revenue')}
    </Button>
  )
  return (
    <SalesPage actions={add}>
      <div className="scroll-region">
        <LedgerView
          query={schedules}
          errorTitle={t('revenueSchedules.failed', 'Revenue schedules could not be loaded')}
          empty={
            <EmptyState
              icon={ChartNoAxesGantt}
              title={t('revenueSchedules.empty', 'No revenue is spread yet')}
              text={t(
                'revenueSchedules.use',
                'Spread what a contract brings over its term, and see what has been earned so far',
              )}
              actions={add}
            />
          }
        >
          {(rows) => (
            <>
              <div className="py-3">
                <FigureStrip
                  figures={[
                    sumFigure(t('revenueSchedules.earned', 'Earned as of today'), earned),
                    sumFigure(t('revenueSchedules.deferred', 'Still to be earned'), deferred),
                  ]}
                />
              </div>
              <ul className="divide-y border-y">
                {rows.map((schedule) => (
                  <ScheduleRow key={schedule.id} schedule={schedule} today={today} canEdit={keepsBooks} />
                ))}
              </ul>
            </>
          )}
        </LedgerView>
      </div>
      {isNew && <RevenueScheduleDialog onClose={() => setNew(false)} />}
    </SalesPage>
  )
}

type RowProps = { schedule: RevenueSchedule; today: string; canEdit: boolean }

function ScheduleRow({ schedule, today, canEdit }: RowProps) {
  const { t, i18n } = useTranslation('finance')
  const queryClient = useQueryClient()
  const [isDeleting, setDeleting] = useState(false)
  const { name, customer_name, contract_amount, start_date, end_date } = schedule
  const { recognized, share } = earnedOn(schedule, today)
  const write = (amount: number) => writeExactly(amount, schedule.currency ?? 'USD', i18n.language)
  const aMonth = partOfMonth(schedule)
  const remove = useMutation({
    mutationFn: () => deleteSchedule(schedule.id),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['revenue-schedules'] }),
    meta: { failureTitle: t('revenueSchedules.notDeleted', 'The schedule could not be deleted') },
  })
  return (
    <li className="flex flex-wrap items-center gap-x-6 gap-y-2 px-4 py-3 text-sm md:px-6">
      <div className="min-w-44 flex-1">
        <p className="truncate font-medium">{name}</p>
        <p className="truncate text-xs text-muted-foreground">{customer_name}</p>
      </div>
      <p className="tnum min-w-52 text-muted-foreground">
        {writeDay(start_date, i18n.language)} – {writeDay(end_date, i18n.language)}
        {aMonth !== undefined && (
          <span className="block text-xs">
            {t('revenueSchedules.aMonth', '{{amount}} a month', { amount: write(aMonth) })}
          </span>
        )}
      </p>
      <div className="w-56">
        <p className="tnum mb-1.5 text-muted-foreground">
          <MarkedText
            text={t('revenueSchedules.of', '<b>{{earned}}</b> of {{amount}}')}
            values={{ earned: write(recognized), amount: write(contract_amount) }}
            marks={{ b: <bdi className="font-medium text-foreground" /> }}
          />
        </p>
        <Progress label={t('revenueSchedules.earned', 'Earned as of today')} value={share} />
      </div>
      {canEdit && <IconButton icon={Trash2} label={t('common:delete', 'Delete')} onClick={() => setDeleting(true)} />}
      {isDeleting && (
        <ConfirmDialog
          title={t('sales.deleteTitle', 'Delete {{name}}?', { name })}
          text={t(
            'revenueSchedules.deleteText',
            'The contract no longer counts among what is earned. Invoices stay as they are.',
          )}
          action={t('common:delete', 'Delete')}
          loading={remove.isPending}
          onConfirm={() => remove.mutate()}
          onClose={() => setDeleting(false)}
        />
      )}
    </li>
  )
}
