import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useShellFeedbackConfig } from '~/shared/feedback/useShellFeedbackConfig'
import { useSubmitSupportTicket } from '~/shared/feedback/useSubmitSupportTicket'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import type { LockedWorkspace } from './lockedWorkspacesQuery'

type Props = { workspace: LockedWorkspace; onClose: () => void }

/** Says why a workspace does not open, and asks support to bring it over. */
export function LockedWorkspaceDialog({ workspace: { name, legacyWorkspaceId, migrationStatus }, onClose }: Props) {
  const { t } = useTranslation('migration')
  const submit = useSubmitSupportTicket(useShellFeedbackConfig())
  const ask = () => {
    const subject = `Bring over the workspace ${name}`
    const description = `Glimmora workspace: ${legacyWorkspaceId}\nMigration so far: ${migrationStatus}`
    submit.mutate(
      { type: 'support', feedbackType: 'question', subject, description },
      {
        onSuccess: () => {
          onClose()
          showToast({
            title: t('locked.asked', 'Support has been asked'),
            text: t('locked.where', 'You will find the answer under My Support'),
          })
        },
      },
    )
  }
  return (
    <Dialog
      size="sm"
      title={t('locked.title', '{{name}} is not here yet', { name })}
      text={t('locked.text', 'It is still at Glimmora. Support can move it here, with its people and files.')}
      onClose={onClose}
      action={{ label: t('locked.ask', 'Ask support'), onClick: ask, loading: submit.isPending }}
    />
  )
}
