import { useMutation, useQueryClient } from '@tanstack/react-query'
import { AlarmClock, AlarmClockOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useMomentEntries } from '~/shared/moments/useMomentEntries'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Property } from '~/shared/ui/Property'
import { writeMoment } from '~/shared/ui/times'
import type { TaskDetails } from './taskDetailsData'

/** When the signed-in person wants to hear of a task again. Others neither see it nor are told. */
export function TaskReminder({ task }: { task: TaskDetails }) {
  const { t, i18n } = useTranslation('work')
  const queryClient = useQueryClient()
  const { entriesFor, dialog } = useMomentEntries()
  const remind = useMutation({
    mutationFn: async (at: Date | null) => {
      const table = backendClient.from('hub_task_reminders')
      if (!at) return table.delete().eq('task_id', task.id).throwOnError()
      const { id: task_id, workspace_id } = task
      const row = { task_id, workspace_id, remind_at: at.toISOString(), is_triggered: false }
      return table.upsert(row, { onConflict: 'user_id,task_id' }).throwOnError()
    },
    meta: { failureTitle: t('reminder.failed', 'The reminder could not be changed') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['task-details', task.id] }),
  })
  const set = task.reminders.find(({ is_triggered }) => !is_triggered)
  const shown = remind.isPending ? remind.variables : set && new Date(set.remind_at)
  const label = t('reminder.remind', 'Remind me')
  return (
    <>
      <Property
        label={label}
        value={shown}
        show={() => (
          <span className="-ms-2 flex">
            <DropdownMenu
              trigger={
                <Button variant="ghost" size="xs" icon={AlarmClock}>
                  {shown ? writeMoment(shown, i18n.language) : t('reminder.choose', 'Choose a time')}
                </Button>
              }
              entries={[
                ...entriesFor({
                  title: label,
                  action: t('reminder.action', 'Set reminder'),
                  first: shown ?? undefined,
                  onChoose: (at) => remind.mutate(at),
                }),
                shown && 'line',
                shown && {
                  label: t('reminder.remove', 'Remove reminder'),
                  icon: AlarmClockOff,
                  onSelect: () => remind.mutate(null),
                },
              ]}
            />
          </span>
        )}
      />
      {dialog}
    </>
  )
}
