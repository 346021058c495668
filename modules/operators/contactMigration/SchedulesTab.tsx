/*
 * Shows the sync schedules as rows, each with a switch, and opens the dialog for adding or editing
 * one. The tab holds only which schedule is open; the schedules themselves live in the query
 * cache. Both the row's switch and the dialog write to the server and then invalidate the same
 * query, and that is how a change reaches the list. Without `mayChange` the names are plain text,
 * the switches are disabled and there is no button to add.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { CalendarSync, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { Switch } from '~/shared/ui/Switch'
import { conflictPolicies } from './contactMigration'
import { ScheduleDialog } from './ScheduleDialog'
import { schedulesQuery, setSyncScheduleEnabled, type SyncSchedule } from './syncSchedules'
import { MarkedText } from '~/shared/ui/MarkedText'

/** The workspaces that are kept in step with the old platform. */
export function SchedulesTab({ mayChange }: { mayChange: boolean }) {
  const { t } = useTranslation('admin')
  // Three states in one value: undefined means closed, 'new' a blank form, and a schedule the one
  // being edited. The dialog sits outside the `QueryView`, so it does not depend on what the list
  // is showing at the time.
  const [opened, setOpened] = useState<SyncSchedule | 'new'>()
  // Without the permission this is `false`, which React renders as nothing, so it can be placed
  // both in the empty state and below the list without a further check.
  const add = mayChange && (
    <Button icon={Plus} onClick={() => setOpened('new')}>
      {t('migration.addSchedule', 'Add schedule')}
    </Button>
  )
  return (
    <div className="scroll-region px-4 pb-6 md:px-6">
      <QueryView
        query={useQuery(schedulesQuery)}
        errorTitle={t('migration.schedulesFailed', 'The schedules could not be loaded')}
      >
        {(schedules) =>
          schedules.length === 0 ? (
            <EmptyState
              icon={CalendarSync}
              title={t('migration.noSchedules', 'No workspace is kept in sync')}
              text={t(
                'migration.noSchedulesText',
                'A schedule regularly brings over what changes on the old platform.',
              )}
              actions={add}
            />
          ) : (
            <>
              <ul className="max-w-form divide-y">
                {schedules.map((schedule) => (
                  <ScheduleRow
                    key={schedule.id}
                    schedule={schedule}
                    mayChange={mayChange}
                    onOpen={() => setOpened(schedule)}
                  />
                ))}
              </ul>
              <p className="mt-4">{add}</p>
            </>
          )
        }
      </QueryView>
      {opened && (
        <ScheduleDialog schedule={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />
      )}
    </div>
  )
}

type RowProps = { schedule: SyncSchedule; mayChange: boolean; onOpen: () => void }

/**
 * One schedule with its name, interval, conflict policy, next run and last error. Each row has its
 * own mutation, so switching one schedule disables only that row's switch.
 */
function ScheduleRow({ schedule, mayChange, onOpen }: RowProps) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Called whether or not there is an error, because hooks must run in the same order on each
  // render; the paragraph is left out when nothing comes back.
  const problem = useStoredRefusal(schedule.last_error)
  const { mutate, isPending } = useMutation({
    // The wanted state is the mutation's argument, while the schedule comes from the row's props
    // as last rendered.
    mutationFn: (enabled: boolean) => setSyncScheduleEnabled(schedule, enabled),
    meta: { failureTitle: t('migration.notSwitched', 'The schedule could not be switched') },
    // Runs after failure as well as success. The switch shows `schedule.enabled` and no local
    // copy, so reading the list again is what moves it. Returning the promise keeps `isPending`
    // true until that reading is done, so the switch cannot be used again while it still shows the
    // old state.
    onSettled: () => queryClient.invalidateQueries({ queryKey: schedulesQuery.queryKey }),
  })
  // The workspace name can be absent; the id then keeps the row and the switch's label
  // recognisable.
  const name = schedule.workspace_name ?? schedule.workspace_id
  // A stored policy that is not among the known ones gives undefined, and the line below the name
  // simply omits it.
  const policy = conflictPolicies.find(({ value }) => value === schedule.conflict_policy)?.label
  return (
    <li className="flex items-center gap-4 py-3 text-sm">
      <div className="grid min-w-0 flex-1 gap-1">
        {mayChange ? <RowButton onClick={onOpen}>{name}</RowButton> : <span className="font-medium">{name}</span>}
        <p className="text-xs text-muted-foreground">
          {t('migration.every', 'Every {{hours}} h', { hours: schedule.interval_hours })}
          {policy && ` · ${t(policy.key, policy.english)}`}
          {schedule.next_run_at && (
            <>
              {' · '}
              <MarkedText
                text={t('migration.next', 'Next {{when}}')}
                values={{ when: <Moment value={schedule.next_run_at} /> }}
              />
            </>
          )}
        </p>
        {problem && <p className="text-xs text-red-text">{problem}</p>}
      </div>
      <Switch
        hideLabel
        label={t('migration.keepInStep', 'Keep {{name}} in sync', { name })}
        disabled={!mayChange || isPending}
        value={schedule.enabled}
        onChange={(enabled) => mutate(enabled)}
      />
    </li>
  )
}
