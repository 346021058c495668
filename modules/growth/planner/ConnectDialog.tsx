import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { usePlannerChange } from './usePlannerChange'

/** Stands in place of a post while there is no account to publish it on. */
export function ConnectDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('planner')
  const workspace_id = useWorkspaceId()
  const { run, isBusy } = usePlannerChange()
  const look = async () => {
    let found = 0
    const isDone = await run(async () => {
      found = await callFunction('social-accounts', { workspace_id }, 'total')
    })
    if (found > 0) onClose()
    else if (isDone)
      showToast({ kind: 'info', title: t('noAccounts', 'No account found yet. Connect a network first') })
  }
  return (
    <Dialog
      title={t('connectTitle', 'Connect an account first')}
      text={t('connectText', 'Posts are published on pages and profiles of your company.')}
      onClose={onClose}
      action={{ label: t('look', 'Look for accounts'), onClick: () => void look(), loading: isBusy }}
    >
      <ConnectionRow service="linkedin" owner="workspace" />
      <ConnectionRow service="facebook" owner="workspace" />
    </Dialog>
  )
}
