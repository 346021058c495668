import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import { useBotEntry } from '~/modules/work/services/taskDelegations'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { groupTasks, isTaskDone, type Task, type TaskGroup } from '~/shared/flow/tasks/tasks'
import { useMyTasks } from '~/shared/flow/tasks/useMyTasks'
import { useTaskChanges } from '~/shared/flow/tasks/useTaskChanges'
import { CountBadge } from '~/shared/ui/CountBadge'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { useToday } from '~/shared/ui/useToday'
import { FlowStatTiles } from './FlowStatTiles'
import { NewTaskField } from './NewTaskField'
import { OpenedWork } from './OpenedWork'
import { TaskRow } from './TaskRow'
import { useMyWork } from './useMyWork'
import { WaitingSections } from './WaitingSections'

/** Everything that waits for the signed-in person: late tasks and those of today, what others wait for, then all later tasks. */
export function WorkScreen() {
  const { t, i18n } = useTranslation('essentials')
  const today = useToday()
  const isOnline = useOnline()
  /** What was read stays in its place when the connection is lost. */
  const [isRead, setRead] = useState(isOnline)
  if (isOnline && !isRead) setRead(true)
  const tasks = useMyTasks()
  const work = useMyWork()
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const botEntry = useBotEntry(canEdit)
  const { change } = useTaskChanges()
  /** What was ticked off here, as it was before: it keeps its place until the person leaves. */
  const [ticked, setTicked] = useState<ReadonlyMap<string, Task>>(new Map())
  const titles: Record<TaskGroup, string> = {
    overdue: t('myWork.overdue', 'Overdue'),
    today: t('myWork.today', 'Today'),
    tomorrow: t('myWork.tomorrow', 'Tomorrow'),
    week: t('myWork.thisWeek', 'This week'),
    later: t('myWork.later', 'Later'),
    undated: t('myWork.undated', 'No date'),
    done: t('myWork.doneToday', 'Done today'),
  }

  function tick(task: Task, isDone: boolean) {
    const before = ticked.get(task.id)
    setTicked((all) => new Map(isDone ? [...all, [task.id, task]] : [...all].filter(([id]) => id !== task.id)))
    const { status, workflow_status_id } = before ?? { status: 'todo', workflow_status_id: task.workflow_status_id }
    const values = isDone
      ? { status: 'done', completed_at: new Date().toISOString() }
      : { status, workflow_status_id, completed_at: null }
    // The database moves the task along its pipeline and may correct the time, so these are no change by a colleague.
    change.mutate({ task, values, overwrites: ['completed_at', 'workflow_status_id'] })
  }

  const groups = groupTasks(tasks.data ?? [], { today, locale: i18n.language, before: ticked })
  const isPressing = ({ group }: { group: TaskGroup }) => group === 'overdue' || group === 'today'
  const draw = ({ group, tasks: members }: (typeof groups)[number]) => (
    <section key={group} aria-label={titles[group]} className="mb-8">
      <h2 className="flex items-baseline gap-2 border-b pb-2 text-sm font-semibold">
        {titles[group]}
        <CountBadge count={members.length} />
      </h2>
      <ul>
        {members.map((task) => (
          <TaskRow key={task.id} {...{ task, canEdit, botEntry }} onTick={(isDone) => tick(task, isDone)} />
        ))}
      </ul>
    </section>
  )
  const isDone = tasks.data?.length === 0 && work.isEmpty

  return (
    <OpenedWork>
      <Page title={t('myWork.title', 'My Work')} ground="sheet" width="page">
        {canEdit && <NewTaskField />}
        {isDone ? (
          <EmptyState
            icon={CircleCheck}
            title={t('myWork.empty', 'Nothing to do')}
            text={t('myWork.use', 'Your own tasks and those from colleagues appear here, sorted by day')}
          />
        ) : (
          <>
            {isRead && (
              <FlowStatTiles
                stats={{
                  tasks: tasks.data?.filter((task) => !isTaskDone(task)).length,
                  // As many as the list has to which it leads.
                  approvals: work.approvals.data?.length,
                  requests: work.requests.data?.length,
                }}
              />
            )}
            <QueryView
              query={tasks}
              size="panel"
              errorTitle={t('myWork.failed', 'Your tasks could not be loaded')}
              empty={
                <p className="mb-3 border-b pb-2 text-sm text-muted-foreground">
                  {t('myWork.noTasks', 'You have no tasks')}
                </p>
              }
            >
              {() => groups.filter(isPressing).map(draw)}
            </QueryView>
            {isRead ? (
              <WaitingSections work={work} />
            ) : (
              <p className="mb-8 border-b pb-2 text-sm text-muted-foreground">
                {t('myWork.needsConnection', 'Approvals, requests, signatures, mentions and goals need a connection')}
              </p>
            )}
            {groups.filter((group) => !isPressing(group)).map(draw)}
          </>
        )}
      </Page>
    </OpenedWork>
  )
}
