import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProjectChanges } from '~/modules/create/services/projects/useProjectChanges'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { BackToProjects } from './BackToProjects'

type Props = { designId: string; name: string; canRestore: boolean; onRestored: () => void }

/** A deleted design has to leave the bin before anybody works on it. */
export function BinnedDesign({ designId, name, canRestore, onRestored }: Props) {
  const { t } = useTranslation('projects')
  const { restore } = useProjectChanges()
  return (
    <EmptyState
      icon={Trash2}
      title={t('access.binned', '{{name}} was deleted', { name })}
      text={t('access.inBin', 'It is still in trash.')}
      actions={
        <>
          <BackToProjects />
          {canRestore && (
            <Button
              variant="primary"
              loading={restore.isPending}
              onClick={() => restore.mutate([designId], { onSuccess: onRestored })}
            >
              {t('restore', 'Restore')}
            </Button>
          )}
        </>
      }
    />
  )
}
