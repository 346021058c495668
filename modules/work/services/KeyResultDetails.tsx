import { useQuery } from '@tanstack/react-query'
import { SearchX, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Combobox } from '~/shared/ui/Combobox'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { EditableTitle } from './EditableTitle'
import { HealthChoice } from './HealthChoice'
import { keyResultQuery } from './okrsData'
import { projectsQuery } from '~/shared/flow/projects/projectsData'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { useKeyResultProjectLinks } from './useKeyResultProjectLinks'
import { useOkrChanges } from './useOkrChanges'

/** How one knows that a goal is reached, how that is going, and the projects that serve it. */
export function KeyResultDetails({ id }: { id: string }) {
  const { t } = useTranslation('work')
  const query = useQuery(keyResultQuery(id))
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const { saveKeyResult } = useOkrChanges()
  return (
    <QueryView query={query} size="panel" errorTitle={t('okrs.failedOne', 'The key result could not be loaded')}>
      {(keyResult) =>
        keyResult ? (
          <>
            <p className="text-sm text-muted-foreground">{keyResult.objective?.title}</p>
            <EditableTitle
              label={t('okrs.keyResult', 'Key result')}
              title={keyResult.title}
              save={canEdit ? (title) => saveKeyResult.mutateAsync({ id, values: { title } }) : undefined}
            />
            <div className="mt-2">
              <HealthChoice
                of={keyResult.title}
                health={keyResult.health}
                onChange={canEdit ? (health) => saveKeyResult.mutate({ id, values: { health } }) : undefined}
              />
            </div>
            <LinkedProjects keyResultId={id} workspaceId={keyResult.workspace_id} canEdit={canEdit} />
          </>
        ) : (
          <EmptyState icon={SearchX} size="panel" title={t('okrs.gone', 'This key result no longer exists')} />
        )
      }
    </QueryView>
  )
}

type LinkedProps = { keyResultId: string; workspaceId: string; canEdit: boolean }

function LinkedProjects({ keyResultId, workspaceId, canEdit }: LinkedProps) {
  const { t } = useTranslation('work')
  const { links, isLoading, linkProject, unlinkProject } = useKeyResultProjectLinks(keyResultId)
  const { data: projects = [] } = useQuery({ ...projectsQuery(workspaceId), enabled: canEdit })
  const others = projects.filter(({ id }) => !links.some(({ project_id }) => project_id === id))
  return (
    <section className="mt-6">
      <h3 className="border-b pb-2 text-sm font-semibold">{t('okrs.projects', 'Projects that serve it')}</h3>
      <ul>
        {links.map(({ id, project }) => (
          <li key={id} className="flex min-h-10 items-center gap-2 border-b text-sm">
            <StatusMark color={project?.color ?? null} />
            <Link
              to={`/essentials/flow/projects/${project?.id}`}
              className="touch-target relative min-w-0 flex-1 overflow-x-clip text-ellipsis whitespace-nowrap [--touch-height:2.5rem] hover:underline"
            >
              {project?.name}
            </Link>
            {canEdit && (
              <IconButton
                icon={X}
                size="sm"
                label={t('okrs.unlink', 'Unlink {{name}}', { name: project?.name })}
                onClick={() => unlinkProject.mutate(id)}
              />
            )}
          </li>
        ))}
      </ul>
      {!isLoading && links.length === 0 && (
        <p className="py-2 text-sm text-muted-foreground">{t('okrs.noProjects', 'No project serves it yet')}</p>
      )}
      {canEdit && others.length > 0 && (
        <div className="mt-3">
          <Combobox
            key={links.length}
            label={t('okrs.linkProject', 'Link a project')}
            options={others.map(({ id, name, color }) => ({
              value: id,
              label: name,
              mark: <StatusMark color={color} />,
            }))}
            value={null}
            onChange={(projectId) => projectId && linkProject.mutate(projectId)}
          />
        </div>
      )}
    </section>
  )
}
