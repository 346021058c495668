import { compareWords } from '~/packages/core/languages/compareWords'
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, FolderKanban, Lock, Pencil, Plus, SearchX, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useLocation, useNavigate, useParams, useSearchParams } from 'react-router'
import { latestProjectQuery, projectsQuery, type Project } from '~/shared/flow/projects/projectsData'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { TaskPage } from '~/modules/work/services/TaskPage'
import { taskFilterList } from '~/modules/work/services/useTaskFilters'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import { BoardSkeleton } from '~/shared/ui/BoardSkeleton'
import { Button } from '~/shared/ui/Button'
import { useProjectRights } from '~/modules/work/services/useProjectRights'
import { useTrashEntry } from '~/shared/records/useTrashEntry'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { ProjectDialog } from './ProjectDialog'
import { ProjectGoals } from './ProjectGoals'
import { ProjectHealthBadge } from './ProjectHealthBadge'
import { ProjectRequests } from './ProjectRequests'
import { projectAddress } from './projects'
import { useProvisionFlowDefaults } from './useProvisionFlowDefaults'
import { useRemoveProject } from './useRemoveProject'

const everything = 'all'

/** One project at a time, or all of them. It opens on the one that was used last, at first where something happened last. */
export function ProjectsScreen() {
  const { t } = useTranslation('work')
  const workspaceId = useWorkspaceId()
  const lastKey = `zorvex:view:${useUserId()}:project:${workspaceId}`
  const { id } = useParams()
  const { search } = useLocation()
  const navigate = useNavigate()
  const { isDone } = useProvisionFlowDefaults()
  const projects = useQuery(projectsQuery(workspaceId))
  const project = projects.data?.find((one) => one.id === id)
  const isKnown = id === everything || project !== undefined
  useEffect(() => {
    if (id && isKnown) localText.set(lastKey, id)
  }, [id, isKnown, lastKey])

  const last = localText.get(lastKey)
  const used = last === everything ? everything : projects.data?.find((one) => one.id === last)?.id
  const latest = useQuery({ ...latestProjectQuery(workspaceId), enabled: !id && projects.isSuccess && !used })

  if (isKnown) return <ProjectView key={id} project={project} projects={projects.data ?? []} />
  const first = used ?? (latest.isFetched ? (latest.data ?? projects.data?.[0]?.id) : undefined)
  if (!id && projects.data && (first || (isDone && latest.isFetched && !projects.isFetching))) {
    return <Navigate replace to={{ pathname: projectAddress(first ?? everything), search }} />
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
              actions={
                <Button onClick={() => void navigate(projectAddress(everything))}>
                  {t('allProjects', 'All projects')}
                </Button>
              }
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
  const navigate = useNavigate()
  const [params] = useSearchParams()
  const [edited, setEdited] = useState<Project | 'new' | undefined>(params.has('new') ? 'new' : undefined)
  return (
    <TaskPage
      title={project?.name ?? t('allProjects', 'All projects')}
      list={taskFilterList}
      scope={project ? { projectId: project.id } : 'all'}
      project={project}
      use={t('tasksUse', 'Write down what needs to be done, by whom and by when')}
      path={
        project?.visibility === 'private' ? (
          <Lock size={14} aria-label={t('privateProject', 'Private project')} />
        ) : (
          project && <StatusMark color={project.color} />
        )
      }
      beside={(tasks) => (
        <>
          <ProjectMenu project={project} projects={projects} onEdit={setEdited} />
          {project && tasks && <ProjectHealthBadge tasks={tasks} />}
          {project && <ProjectRequests projectId={project.id} />}
          {project && <ProjectGoals projectId={project.id} />}
        </>
      )}
    >
      {edited && (
        <ProjectDialog
          project={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
          onSaved={(id) => void navigate(projectAddress(id))}
        />
      )}
    </TaskPage>
  )
}

type MenuProps = { project?: Project; projects: Project[]; onEdit: (project: Project | 'new') => void }

/** Leads from project to project, by their folders, and says what can be done with this one. */
function ProjectMenu({ project, projects, onEdit }: MenuProps) {
  const { t } = useTranslation('work')
  const navigate = useNavigate()
  const userId = useUserId()
  const canBegin = useModuleAccess().canAccess('projects', 'contribute')
  const { canEdit, canDelete } = useProjectRights()(project)
  const remove = useRemoveProject()
  const trash = useTrashEntry('task')
  const [params] = useSearchParams()
  // The next one shows in the same way.
  const open = (id: string) => void navigate(`${projectAddress(id)}?view=${params.get('view') ?? ''}`)
  const folderOf = ({ folder }: Project) => folder?.name ?? ''
  const folders = [...new Set(projects.map(folderOf))].toSorted(compareWords)
  const noteOf = ({ visibility, created_by }: Project) => {
    if (visibility !== 'private') return undefined
    return created_by && created_by !== userId ? t('sharedWithMe', 'Shared with you') : t('private', 'Private')
  }
  return (
    <DropdownMenu
      align="start"
      trigger={<IconButton icon={ChevronDown} label={t('chooseProject', 'Choose a project')} />}
      entries={[
        {
          label: t('allProjects', 'All projects'),
          icon: FolderKanban,
          checked: !project,
          onSelect: () => open(everything),
        },
        ...folders.flatMap((name) => [
          name ? { heading: name } : ('line' as const),
          ...projects
            .filter((one) => folderOf(one) === name)
            .map((one) => ({
              label: one.name,
              text: noteOf(one),
              mark: <StatusMark color={one.color} />,
              checked: one === project,
              onSelect: () => open(one.id),
            })),
        ]),
        'line',
        canBegin && { label: t('newProject', 'New Project'), icon: Plus, onSelect: () => onEdit('new') },
        canEdit &&
          project && { label: t('editProject', 'Edit project'), icon: Pencil, onSelect: () => onEdit(project) },
        canDelete &&
          project && {
            label: t('deleteProject', 'Delete project'),
            icon: Trash2,
            danger: true,
            onSelect: () => {
              open(everything)
              remove.mutate([project.id])
            },
          },
        trash,
      ]}
    />
  )
}
