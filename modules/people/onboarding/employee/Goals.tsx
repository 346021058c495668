import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck, Pencil, RotateCcw, Target, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { GoalDialog } from '~/modules/people/onboarding/GoalDialog'
import { goalsQuery, type Goal } from '~/modules/people/onboarding/onboardingData'
import { SelfReports } from '~/modules/people/services/SelfReports'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { GoalText, useReachGoal } from './GoalText'

/** What somebody is to reach, the next day first. HR sets and changes it. */
export function GoalsTab({ recordId }: { recordId: string }) {
  const { t } = useTranslation('journeys')
  const refresh = useTableRefresh()
  const [opened, setOpened] = useState<{ edit?: Goal }>()
  const reach = useReachGoal()
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('employee_goals', id),
    onSuccess: () => refresh('employee_goals'),
    meta: { failureTitle: t('goal.notDeleted', 'The goal could not be deleted') },
  })
  const ask = async ({ id, title }: Goal) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete “{{name}}”?', { name: title }),
      text: t('goal.deleteText', 'This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(id)
  }
  const add = <Button onClick={() => setOpened({})}>{t('goal.new', 'Set a goal')}</Button>
  return (
    <div className="mx-auto max-w-read px-4 py-5 md:px-6">
      <QueryView
        query={useQuery(goalsQuery(recordId))}
        size="panel"
        errorTitle={t('goal.notLoaded', 'The goals could not be loaded')}
        empty={
          <EmptyState
            icon={Target}
            size="panel"
            title={t('goal.none', 'No goals yet')}
            text={t('goal.use', 'Say what this person should achieve, and by when')}
            actions={add}
          />
        }
      >
        {(goals) => (
          <>
            <ul className="divide-y">
              {goals.map((goal) => (
                <li key={goal.id} className="flex items-start gap-3 py-3 text-sm">
                  <GoalText goal={goal} />
                  <MoreMenu
                    name={goal.title}
                    entries={[
                      goal.status === 'completed'
                        ? {
                            label: t('goal.reopen', 'Not reached yet'),
                            icon: RotateCcw,
                            onSelect: () => reach.mutate(goal),
                          }
                        : {
                            label: t('goal.reach', 'Mark as reached'),
                            icon: CircleCheck,
                            onSelect: () => reach.mutate(goal),
                          },
                      { label: t('edit', 'Edit'), icon: Pencil, onSelect: () => setOpened({ edit: goal }) },
                      'line',
                      {
                        label: t('common:delete', 'Delete'),
                        icon: Trash2,
                        danger: true,
                        onSelect: () => void ask(goal),
                      },
                    ]}
                  />
                </li>
              ))}
            </ul>
            <div className="pt-3">{add}</div>
          </>
        )}
      </QueryView>
      <SelfReports employeeId={recordId} />
      {opened && <GoalDialog employeeId={recordId} goal={opened.edit} onClose={() => setOpened(undefined)} />}
    </div>
  )
}
