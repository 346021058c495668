import { useQuery } from '@tanstack/react-query'
import { collaboratorsQuery } from '~/modules/create/services/collaboratorsData'
import { beginsPersonal, type ProjectKind } from '~/modules/create/services/projectKinds'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { opennessOf } from './opennessOf'
import { projectOwnerQuery } from './projectOwner'

type Props = { project: { id: string; kind: ProjectKind; folder_id?: string | null } }

/** Who can open a project now. */
export function Audience({ project: { id, kind, folder_id } }: Props) {
  const { t } = useTranslation('sharing')
  const { data } = useQuery(projectOwnerQuery(id))
  // Until it is stored for the first time it stands nowhere.
  const project = data && (data[0] ?? { folder_id, is_for_team: !beginsPersonal(kind) })
  const { data: folders } = useQuery({ ...foldersQuery(useWorkspaceId()), enabled: !!project?.folder_id })
  const openness = project && (folders || !project.folder_id) ? opennessOf(folders ?? [], project) : undefined
  const { data: invited } = useQuery({ ...collaboratorsQuery(id), enabled: openness === 0 })
  if (openness === undefined || (openness === 0 && !invited)) return null
  const words =
    openness === 2
      ? t('audience.team', 'My team')
      : openness === 1
        ? t('audience.folder', 'Some colleagues')
        : invited?.length
          ? t('audience.some', {
              count: invited.length + 1,
              defaultValue_one: '{{count}} person',
              defaultValue_other: '{{count}} people',
            })
          : t('audience.you', 'Only you')
  return <span className="px-1.5 text-xs whitespace-nowrap text-muted-foreground">{words}</span>
}
