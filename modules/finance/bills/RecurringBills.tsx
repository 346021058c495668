import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pause, Play, Repeat2, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { deletePlan, plansQuery, updatePlan } from './billsData'
import { cadenceText } from './cadences'
import { useBillRights } from './useBills'

/** The bills that are drafted by themselves, to rest or to end them. */
export function RecurringBills({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('bills')
  const queryClient = useQueryClient()
  const plans = useQuery(plansQuery(useWorkspaceId()))
  const { canEdit } = useBillRights()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['recurring-bills'] })
  const failureTitle = t('plans.notChanged', 'The recurring bill could not be changed')
  const rest = useMutation({
    mutationFn: ({ id, is_active }: { id: string; is_active: boolean }) => updatePlan(id, { is_active }),
    onSuccess: refresh,
    meta: { failureTitle },
  })
  const remove = useMutation({ mutationFn: deletePlan, onSuccess: refresh, meta: { failureTitle } })
  return (
    <Sheet title={t('plans.title', 'Recurring bills')} onClose={onClose}>
      <QueryView
        query={plans}
        size="panel"
        empty={
          <EmptyState
            size="panel"
            icon={Repeat2}
            title={t('plans.empty', 'No recurring bills yet')}
            text={t(
              'plans.use',
              'When a supplier bills you about the same again and again, you are asked above the list',
            )}
          />
        }
      >
        {(rows) => (
          <ul className="divide-y text-sm">
            {rows.map(({ id, cadence, next_run_date, is_active, template, supplier }) => {
              const { amount, currency } = jsonObject(template)
              const often = cadenceText(cadence)
              return (
                <li key={id} className="flex items-center gap-2 px-5 py-3">
                  <div className="min-w-0 flex-1">
                    <p className="truncate font-medium">{supplier?.name ?? '—'}</p>
                    <p className="text-xs text-muted-foreground">
                      {t(often.key, often.english)} ·{' '}
                      {is_active ? <Day value={next_run_date} /> : t('plans.resting', 'Paused')}
                    </p>
                  </div>
                  <bdi className="tnum">
                    {writeExactly(Number(amount ?? 0), jsonText(currency) || 'USD', i18n.language)}
                  </bdi>
                  {canEdit && (
                    <>
                      <IconButton
                        size="sm"
                        icon={is_active ? Pause : Play}
                        label={is_active ? t('plans.pause', 'Pause') : t('plans.resume', 'Resume')}
                        onClick={() => rest.mutate({ id, is_active: !is_active })}
                      />
                      <IconButton
                        size="sm"
                        icon={Trash2}
                        label={t('common:delete', 'Delete')}
                        onClick={() => remove.mutate(id)}
                      />
                    </>
                  )}
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </Sheet>
  )
}
