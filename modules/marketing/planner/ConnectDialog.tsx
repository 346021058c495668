import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { platforms } from './planner'
import type { SocialAccount } from './plannerData'
import { usePlannerChange } from './usePlannerChange'

type Props = { accounts: SocialAccount[]; onClose: () => void }

/** The networks and the pages and profiles there. It stands in place of a post while there is none. */
export function ConnectDialog({ accounts, onClose }: Props) {
  const { t } = useTranslation('planner')
  const workspace_id = useWorkspaceId()
  const { run, isBusy } = usePlannerChange()
  const isFirst = accounts.length === 0
  const look = async () => {
    let found = 0
    const isDone = await run(async () => {
      found = await callFunction('social-accounts', { workspace_id }, 'total')
    })
    if (found > 0) {
      showToast({
        title: t('found', {
          defaultValue_one: '1 account found',
          defaultValue_other: '{{count}} accounts found',
          count: found,
        }),
      })
      if (isFirst) onClose()
    } else if (isDone)
      showToast({ kind: 'info', title: t('noAccounts', 'No account found yet. Connect a network first') })
  }
  return (
    <Dialog
      title={isFirst ? t('connectTitle', 'Connect an account first') : t('accounts', 'Connected accounts')}
      text={t('connectText', 'Posts are published on pages and profiles of your company.')}
      onClose={onClose}
      action={{ label: t('look', 'Look for accounts'), onClick: () => void look(), loading: isBusy }}
    >
      {!isFirst && (
        <ul className="mb-2 grid gap-1 text-sm">
          {accounts.map(({ id, name, platform }) => (
            <li key={id} className="flex gap-2">
              <span className="font-medium">{name}</span>
              <span className="text-muted-foreground">{platforms[platform ?? ''] ?? platform}</span>
            </li>
          ))}
        </ul>
      )}
      <ul>
        <ConnectionRow service="linkedin" owner="workspace" />
        <ConnectionRow service="facebook" owner="workspace" />
      </ul>
    </Dialog>
  )
}
