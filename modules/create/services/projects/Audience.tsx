import { useQuery } from '@tanstack/react-query'
import { collaboratorsQuery } from '~/modules/create/services/collaboratorsData'
import { beginsPersonal, type ProjectKind } from '~/shared/editor/projects/projectKinds'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { projectOwnerQuery } from './projectOwner'

type Props = { project: { id: string; kind: ProjectKind; folder_id?: string | null } }

/** Who can open a project now. */
export function Audience({ project: { id, kind, folder_id } }: Props) {
  const { t } = useTranslation('sharing')
  const { data } = useQuery(projectOwnerQuery(id))
  // Until it is stored for the first time it stands nowhere.
  const openedBy = data && (data[0]?.opened_by ?? (beginsPersonal(kind) && !folder_id ? 'author' : 'team'))
  const { data: invited } = useQuery({ ...collaboratorsQuery(id), enabled: openedBy === 'author' })
  if (!openedBy || (openedBy === 'author' && !invited)) return null
  const words =
    openedBy === 'team'
      ? t('audience.team', 'My team')
      : openedBy === 'some'
        ? t('audience.folder', 'Some colleagues')
        : invited?.length
          ? t('audience.some', {
              count: invited.length + 1,
              defaultValue_one: '{{count}} person',
              defaultValue_other: '{{count}} people',
            })
          : t('audience.you', 'Only you')
  return <span className="px-1.5 text-xs whitespace-nowrap text-muted-foreground max-md:sr-only">{words}</span>
}
