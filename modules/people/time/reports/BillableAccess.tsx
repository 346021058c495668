import { useHrRights } from '~/shared/people/useHrRights'
import type { TimePerson } from '~/modules/people/services/timePeople'
import { useBillableDefault } from '~/modules/people/time/review/useTeamTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

/** Whose new hours are billable, for all at once. One by one it is set under Review. */
export function BillableAccess({ people }: { people: TimePerson[] }) {
  const { t } = useTranslation('time')
  const { runsHr } = useHrRights()
  const set = useBillableDefault(t('accessUpdated', 'Billable access updated'))
  if (!runsHr || people.length === 0) return null
  const on = people.filter(({ is_billable }) => is_billable)
  const off = people.filter(({ is_billable }) => !is_billable)
  const change = (group: TimePerson[], isOn: boolean) =>
    set.mutate({ ids: group.map(({ employee_id }) => employee_id), isOn })
  return (
    <div className="flex flex-wrap items-center gap-2 px-4 pb-3 text-sm text-muted-foreground md:px-6">
      {t('billableFor', 'New hours are billable for {{count}} of {{all}} people', {
        count: on.length,
        all: people.length,
      })}
      {off.length > 0 && (
        <Button size="sm" loading={set.isPending && set.variables.isOn} onClick={() => change(off, true)}>
          {t('allBillable', 'For everybody')}
        </Button>
      )}
      {on.length > 0 && (
        <Button size="sm" loading={set.isPending && !set.variables.isOn} onClick={() => change(on, false)}>
          {t('noneBillable', 'For nobody')}
        </Button>
      )}
    </div>
  )
}
