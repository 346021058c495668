import { useQuery } from '@tanstack/react-query'
import { FolderKanban, SearchX } from 'lucide-react'
import { useMemo, useState, type MouseEvent, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { taskColumns, type ProjectTask, type TaskStatus } from '~/shared/flow/tasks/projectTask'
import { projectTasksQuery, taskWorkflowsQuery, type TaskScope } from '~/shared/flow/tasks/projectTasksData'
import { ListBar } from '~/shared/records/ListBar'
import type { RecordList } from '~/shared/records/recordList'
import { useRecordList } from '~/shared/records/useRecordList'
import { ViewChoice } from '~/shared/records/ViewChoice'
import { BoardSkeleton } from '~/shared/ui/BoardSkeleton'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { useBlockSelection } from '~/shared/ui/useBlockSelection'
import { ChosenTasks } from './ChosenTasks'
import { KeepView } from './KeepView'
import { projectsQuery, type Project } from '~/shared/flow/projects/projectsData'
import { TaskBoard, useCommonStatuses, valuesIn } from './TaskBoard'
import { TaskDialog } from './TaskDialog'
import { emptyDraft } from './taskDraft'
import { TaskSort } from './TaskSort'
import { TaskTable } from './TaskTable'
import { TaskTimeline } from './TaskTimeline'
import { useProjectRights } from './useProjectRights'
import { useProjectTaskChanges } from './useProjectTaskChanges'
import { provisional, useSaveTaskDraft } from './useSaveTaskDraft'
import { useOpenTask } from './useOpenTask'
import { useTaskFilters } from './useTaskFilters'
import { WithOpenTask } from './WithOpenTask'
import { AddButton } from './AddButton'

type Props = {
  title: string
  list: RecordList
  scope: TaskScope
  /** The one whose tasks these are. */
  project?: Project
  /** Before and after the title. */
  path?: ReactNode
  beside?: (tasks: ProjectTask[] | undefined) => ReactNode
  /** What these tasks are good for, while there is none. */
  use: string
  children?: ReactNode
}

/** Tasks as a board, a list or along the weeks, with the one that is open beside them. The address holds all of it. */
export function TaskPage({ title, list, scope, project, path, beside, use, children }: Props) {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const { default_view: firstView, default_sort } = project ?? {}
  // As the project keeps it, for whoever comes without an address of their own.
  const kept = useMemo(
    () => (firstView || default_sort ? { ...list, firstView, sort: default_sort || list.sort } : list),
    [list, firstView, default_sort],
  )
  const control = useRecordList(kept)
  const { canEdit, canDelete } = useProjectRights()(project)
  const workflowsRead = useQuery(taskWorkflowsQuery(workspaceId))
  const { data: workflows = [] } = workflowsRead
  const { data: projects = [] } = useQuery(projectsQuery(workspaceId))
  const tasks = useQuery(projectTasksQuery(workspaceId, scope))
  const workflow = project && (workflows.find(({ id }) => id === project.workflow_id) ?? workflows[0])
  const common = useCommonStatuses()
  const { remove } = useProjectTaskChanges()
  const save = useSaveTaskDraft()
  const [isAdding, setAdding] = useState(false)
  const { shown, isShown, options } = useTaskFilters(tasks.data, control, workflows, workflow?.statuses ?? common)
  const { openId, hrefOf } = useOpenTask()
  const { view, sort } = control.state
  const inColumns = () => [...taskColumns(shown, workflow?.statuses ?? common, workflow !== undefined).values()].flat()
  const selection = useBlockSelection({
    blocks: view === 'board' ? inColumns() : shown,
    onDeleteSelected: (ids) => canDelete && remove.mutate(ids),
  })
  const add = (name: string, status: TaskStatus) => {
    const draft = { ...emptyDraft(project?.id ?? null), title: name, status: status.id }
    const made = { draft, step: valuesIn(status, workflow) }
    save.mutate(made)
    if (isShown(provisional(made, workspaceId))) return
    showToast({
      title: t('addedHidden', '“{{title}}” was added, but your filters hide it', { title: name }),
      action: { label: t('common:clearFilters', 'Clear filters'), onClick: control.clear },
    })
  }

  /** With Shift or Ctrl a click chooses a task in place of opening it. */
  const choose = (event: MouseEvent) => {
    const place = event.target instanceof Element && event.target.closest<HTMLElement>('[data-card], [data-row]')
    const id = place && (place.dataset.card ?? place.dataset.row)
    const isMeant = (event.shiftKey || event.ctrlKey || event.metaKey) && canEdit
    if (!id || !isMeant || (event.target instanceof Element && event.target.closest('input, button'))) return
    event.preventDefault()
    event.stopPropagation()
    if (event.type === 'click') selection.handleBlockSelect(id, event)
  }

  function draw(all: ProjectTask[]) {
    const isBoard = view === 'board'
    if (shown.length === 0 && all.length > 0) {
      return (
        <EmptyState
          icon={SearchX}
          title={t('noMatch', 'No tasks match your search or filters')}
          actions={<Button onClick={control.clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
        />
      )
    }
    if (all.length === 0 && !isBoard) {
      return <EmptyState icon={FolderKanban} title={t('noTasks', 'No tasks found')} text={use} />
    }
    const held = { tasks: shown, workflows, hrefOf, canEdit }
    if (view === 'timeline') return <TaskTimeline {...held} hasDeadlines={!project} />
    if (!isBoard) return <TaskTable {...held} control={control} projects={projects} selection={selection} />
    return (
      <TaskBoard
        {...held}
        canDelete={canDelete}
        workflow={workflow}
        hasOwnOrder={sort === 'sort_order'}
        openId={openId}
        chosenIds={selection.selectedBlockIds}
        onAdd={add}
      />
    )
  }

  const waiting = { errorTitle: t('failed', 'Tasks could not be loaded'), skeleton: <BoardSkeleton /> }
  return (
    <WithOpenTask>
      <Page
        title={title}
        ground={view === 'board' ? 'paper' : 'sheet'}
        scrolls={false}
        path={path}
        beside={beside?.(tasks.data)}
        actions={
          <>
            <ViewChoice control={control} />
            {canEdit && <AddButton label={t('new', 'New Task')} onClick={() => setAdding(true)} />}
          </>
        }
      >
        <div className={classes('shrink-0 max-md:contents', list.views && 'border-b')}>
          <ListBar
            control={control}
            searchLabel={t('search', 'Search tasks')}
            options={options}
            end={
              <>
                {project && canEdit && <KeepView project={project} control={control} />}
                <TaskSort control={control} />
              </>
            }
          />
        </div>
        {/* The tasks themselves are links, which open by keyboard, too. */}
        {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events */}
        <div className="contents" onMouseDownCapture={choose} onClickCapture={choose}>
          {/* The workflows say which columns there are, and how tasks are called. */}
          <QueryView query={workflowsRead} {...waiting}>
            {() => (
              <QueryView query={tasks} {...waiting}>
                {draw}
              </QueryView>
            )}
          </QueryView>
        </div>
        {selection.selectionCount > 0 && (
          <ChosenTasks tasks={tasks.data ?? []} {...{ selection, canEdit, canDelete }} />
        )}
        {isAdding && (
          <TaskDialog
            projectId={project?.id ?? null}
            hasCustomer={scope === 'customers'}
            onClose={() => setAdding(false)}
          />
        )}
        {children}
      </Page>
    </WithOpenTask>
  )
}
