import { useQuery } from '@tanstack/react-query'
import { ChevronDown, FolderKanban, GanttChart, List, Lock, Pencil, Plus, SearchX, SquareKanban } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate, useNavigate, useParams, useSearchParams } from 'react-router'
import { TaskBoard, useCommonStatuses, valuesIn } from '~/modules/work/services/TaskBoard'
import { TaskDialog, type TaskDraft } from '~/modules/work/services/TaskDialog'
import { StatusMark } from '~/modules/work/services/StatusMark'
import { TaskSort } from '~/modules/work/services/TaskSort'
import { TaskSheet } from '~/modules/work/services/TaskSheet'
import { TaskTable } from '~/modules/work/services/TaskTable'
import { TaskTimeline } from '~/modules/work/services/TaskTimeline'
import { taskFilterList, useTaskFilters } from '~/modules/work/services/useTaskFilters'
import { useProjectTaskChanges } from '~/modules/work/services/useProjectTaskChanges'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import type { TaskStatus } from '~/shared/flow/tasks/projectTask'
import { projectTasksQuery, taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { ListBar } from '~/shared/records/ListBar'
import { useRecordList } from '~/shared/records/useRecordList'
import { BoardSkeleton } from '~/shared/ui/BoardSkeleton'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { ProjectDialog } from './ProjectDialog'
import { ProjectHealthBadge } from './ProjectHealthBadge'
import { projectAddress } from './projects'
import { projectsQuery, type Project } from '~/modules/work/services/projectsData'
import { useProvisionFlowDefaults } from './useProvisionFlowDefaults'

const everything = 'all'

/** One project at a time, or all of them. It opens on the one that was used last. */
export function ProjectsScreen() {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const lastKey = `zorvex:view:${useUserId()}:project:${workspaceId}`
  const { id } = useParams()
  useProvisionFlowDefaults()
  const projects = useQuery(projectsQuery(workspaceId))
  const project = projects.data?.find((one) => one.id === id)
  const isKnown = id === everything || project !== undefined
  useEffect(() => {
    if (id && isKnown) localText.set(lastKey, id)
  }, [id, isKnown, lastKey])

  if (isKnown) return <ProjectView key={id} project={project} projects={projects.data ?? []} />
  const last = localText.get(lastKey)
  const first = projects.data?.find((one) => one.id === last) ?? projects.data?.[0]
  if (!id && projects.data && (first || last === everything)) {
    return <Navigate replace to={projectAddress(last === everything ? everything : (first?.id ?? everything))} />
  }
  return (
    <Page title={t('projects', 'Projects')} scrolls={false}>
      <QueryView
        query={projects}
        errorTitle={t('projectsFailed', 'Projects could not be loaded')}
        skeleton={<BoardSkeleton />}
      >
        {() =>
          id ? (
            <EmptyState
              icon={SearchX}
              title={t('projectGone', 'This project is not here')}
              text={t('projectGoneWhy', 'It was deleted, or it was not opened to you')}
            />
          ) : (
            <BoardSkeleton />
          )
        }
      </QueryView>
    </Page>
  )
}

function ProjectView({ project, projects }: { project?: Project; projects: Project[] }) {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const control = useRecordList(taskFilterList)
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(workspaceId))
  const tasks = useQuery(projectTasksQuery(workspaceId, project ? { projectId: project.id } : 'all'))
  const workflow = project && (workflows.find(({ id }) => id === project.workflow_id) ?? workflows[0])
  const common = useCommonStatuses()
  const { create } = useProjectTaskChanges()
  const [edited, setEdited] = useState<Project | 'new'>()
  const [draft, setDraft] = useState<TaskDraft | 'new'>()
  const { shown, options } = useTaskFilters(tasks.data, control, workflows, workflow?.statuses ?? common)
  const { view, sort } = control.state
  const openId = params.get('task')

  const hrefOf = ({ id }: { id: string }) => {
    const next = new URLSearchParams(params)
    next.set('task', id)
    return `?${next}`
  }
  const close = () =>
    setParams((before) => {
      before.delete('task')
      return before
    })
  const add = (title: string, status: TaskStatus) =>
    create.mutate({ title, project_id: project?.id ?? null, ...valuesIn(status, workflow) })

  const views = [
    { value: 'board', label: t('common:board', 'Board'), icon: SquareKanban },
    { value: 'list', label: t('list', 'List'), icon: List },
    { value: 'timeline', label: t('common:timeline', 'Timeline'), icon: GanttChart },
  ]
  const title = project?.name ?? t('allProjects', 'All projects')
  const folders = [...new Set(projects.map(({ folder }) => folder?.name ?? ''))].toSorted((one, other) =>
    one.localeCompare(other),
  )
  const picker = (
    <DropdownMenu
      trigger={<IconButton icon={ChevronDown} label={t('chooseProject', 'Choose a project')} />}
      entries={[
        {
          label: t('allProjects', 'All projects'),
          icon: FolderKanban,
          checked: !project,
          onSelect: () => void navigate(projectAddress(everything)),
        },
        ...folders.flatMap((name) => [
          name ? { heading: name } : ('line' as const),
          ...projects
            .filter(({ folder }) => (folder?.name ?? '') === name)
            .map((one) => ({
              label: one.name,
              text: one.visibility === 'private' ? t('sharedWithMe', 'Private') : undefined,
              mark: <StatusMark color={one.color} />,
              checked: one === project,
              onSelect: () => void navigate(projectAddress(one.id)),
            })),
        ]),
        'line',
        canEdit && { label: t('newProject', 'New project'), icon: Plus, onSelect: () => setEdited('new') },
        canEdit &&
          project && { label: t('editProject', 'Edit project'), icon: Pencil, onSelect: () => setEdited(project) },
      ]}
    />
  )

  return (
    // The open task lies beside the list, which keeps all of its columns in sight.
    <div className={classes('flex min-h-0 min-w-0 flex-1', openId && 'bg-background lg:pe-[440px]')}>
      <Page
        title={title}
        ground={view === 'board' ? 'paper' : 'sheet'}
        scrolls={false}
        path={
          <>
            {project?.visibility === 'private' ? (
              <Lock size={14} aria-label={t('privateProject', 'Private project')} />
            ) : (
              project && <StatusMark color={project.color} />
            )}
            {picker}
          </>
        }
        actions={
          <>
            {project && tasks.data && <ProjectHealthBadge tasks={tasks.data} />}
            <span className="hidden md:contents">
              <SegmentedRadioGroup
                label={t('common:view', 'View')}
                hideLabel
                options={views}
                value={view}
                onChange={(next) => control.change({ view: next })}
              />
              {canEdit && (
                <Button variant="primary" icon={Plus} onClick={() => setDraft('new')}>
                  {t('new', 'New task')}
                </Button>
              )}
            </span>
            <span className="contents md:hidden">
              <DropdownMenu
                align="end"
                trigger={
                  <IconButton
                    icon={views.find(({ value }) => value === view)?.icon ?? SquareKanban}
                    label={t('common:view', 'View')}
                  />
                }
                entries={views.map(({ value, label, icon }) => ({
                  label,
                  icon,
                  checked: value === view,
                  onSelect: () => control.change({ view: value }),
                }))}
              />
              {canEdit && (
                <IconButton
                  variant="primary"
                  icon={Plus}
                  label={t('new', 'New task')}
                  onClick={() => setDraft('new')}
                />
              )}
            </span>
          </>
        }
      >
        <div className="shrink-0 border-b">
          <ListBar
            control={control}
            searchLabel={t('search', 'Search tasks')}
            options={options}
            end={<TaskSort control={control} />}
          />
        </div>
        <QueryView query={tasks} errorTitle={t('failed', 'Tasks could not be loaded')} skeleton={<BoardSkeleton />}>
          {(all) => {
            if (all.length > 0 && shown.length === 0) {
              return (
                <EmptyState
                  icon={SearchX}
                  title={t('noMatch', 'No tasks match your search or filters')}
                  actions={<Button onClick={control.clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
                />
              )
            }
            if (all.length === 0 && view === 'list') {
              return (
                <EmptyState
                  icon={FolderKanban}
                  title={t('noCustomerTasks', 'No tasks')}
                  text={t('tasksUse', 'Write down what is to be done, by whom and until when')}
                />
              )
            }
            const list = { tasks: shown, workflows, hrefOf, canEdit }
            if (view === 'timeline') return <TaskTimeline {...list} />
            if (view === 'list') return <TaskTable {...list} control={control} projects={projects} />
            return <TaskBoard {...list} workflow={workflow} hasOwnOrder={sort === 'sort_order'} onAdd={add} />
          }}
        </QueryView>
        {openId && <TaskSheet id={openId} onClose={close} />}
        {draft && (
          <TaskDialog
            projectId={project?.id ?? null}
            draft={draft === 'new' ? undefined : draft}
            onClose={() => setDraft(undefined)}
            onReopen={setDraft}
          />
        )}
        {edited && (
          <ProjectDialog
            project={edited === 'new' ? undefined : edited}
            onClose={() => setEdited(undefined)}
            onSaved={(id) => void navigate(projectAddress(id))}
          />
        )}
      </Page>
    </div>
  )
}
