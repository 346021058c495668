import { useQuery } from '@tanstack/react-query'
import { FileX2, Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { projectOwnerQuery } from '~/shared/drawing/media/lookupDesignWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { BackToProjects } from './BackToProjects'

type Props = { designId: string; isDesign?: boolean }

/** Says why a project does not open: nobody has it any more, or others do. */
export function MissingDesign({ designId, isDesign = true }: Props) {
  const { t } = useTranslation('projects')
  const workspaceId = useWorkspaceId()
  const owner = useQuery(projectOwnerQuery(designId))
  return (
    <QueryView query={owner} skeleton={null}>
      {(found) =>
        found ? (
          <EmptyState
            icon={Lock}
            title={t('access.denied', 'You don’t have access')}
            text={
              found.workspace_id === workspaceId
                ? t('access.personal', 'Its author can share it with you.')
                : isDesign
                  ? t('access.whose', 'This design belongs to another workspace. Somebody there can share it with you.')
                  : t('access.whoseProject', 'It belongs to another workspace. Somebody there can share it with you.')
            }
            actions={<BackToProjects isPrimary />}
          />
        ) : (
          <EmptyState
            icon={FileX2}
            title={
              isDesign
                ? t('access.gone', 'This design was deleted')
                : t('access.goneProject', 'This project was deleted')
            }
            text={t('access.goneWhy', 'Or the link is incomplete.')}
            actions={<BackToProjects isPrimary />}
          />
        )
      }
    </QueryView>
  )
}
