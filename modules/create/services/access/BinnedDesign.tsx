import { Trash2 } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { useProjectChanges } from '~/modules/create/services/projects/useProjectChanges'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

type Props = { designId: string; name: string; canRestore: boolean; onRestored: () => void }

/** A deleted design has to leave the bin before anybody works on it. */
export function BinnedDesign({ designId, name, canRestore, onRestored }: Props) {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  const { restore } = useProjectChanges()
  return (
    <EmptyState
      icon={Trash2}
      title={t('access.binned', '{{name}} was deleted', { name })}
      text={t('access.inBin', 'It is still in the bin.')}
      actions={
        <>
          <Button onClick={() => void navigate('/create/projects')}>{t('access.back', 'Go to my projects')}</Button>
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
