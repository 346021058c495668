import { useState } from 'react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSharedQuery } from '~/packages/db/useSharedQuery'
import { migrationStatusQuery, type LegacyWorkspace } from '~/shared/moving/migrationData'
import { MigrationReport } from '~/shared/moving/MigrationReport'
import { useEnqueueWorkspaceMigration } from '~/shared/moving/useLegacyWorkspaces'
import { useWhatComesAlong } from '~/shared/moving/useWhatComesAlong'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'

type Props = { workspace: LegacyWorkspace; onClose: () => void }

/** Says what comes along with a workspace that is still at the old platform, and has it brought over. */
export function LockedWorkspaceDialog({ workspace, onClose }: Props) {
  const { t } = useTranslation('migration')
  const whatComesAlong = useWhatComesAlong()
  const [isAsking, setAsking] = useState(false)
  const { name, legacyWorkspaceId, migrationStatus, migrationId } = workspace
  const move = useEnqueueWorkspaceMigration()
  const hasFailed = migrationStatus === 'failed'
  const failed = useSharedQuery(migrationStatusQuery(migrationId ?? ''), hasFailed).data
  const reason = useStoredRefusal(failed?.errorMessage)
  return (
    <Dialog
      size={isAsking ? 'md' : 'sm'}
      title={
        hasFailed
          ? t('line.failed', '{{name}} could not be brought over', { name })
          : t('locked.title', '{{name}} is not here yet', { name })
      }
      text={
        hasFailed
          ? t('locked.goesOn', 'What has arrived stays. Another try goes on from there.')
          : whatComesAlong(workspace)
      }
      onClose={onClose}
      footer={
        hasFailed &&
        !isAsking && (
          <Button variant="ghost" onClick={() => setAsking(true)}>
            {t('locked.ask', 'Ask support')}
          </Button>
        )
      }
      action={
        isAsking
          ? undefined
          : {
              label: hasFailed ? t('tryAgain', 'Try again') : t('bring', 'Bring it over'),
              onClick: () => move.mutate({ legacyWorkspaceId }, { onSuccess: onClose }),
              loading: move.isPending,
            }
      }
    >
      {hasFailed && !isAsking && reason && <p className="text-sm text-red-text">{reason}</p>}
      {isAsking && migrationId && <MigrationReport migrationId={migrationId} />}
    </Dialog>
  )
}
