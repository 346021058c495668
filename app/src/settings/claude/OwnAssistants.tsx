import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Day } from '~/shared/ui/Day'
import { ConnectionList } from './ConnectionList'
import { useMcpOAuthStatus } from './useConnector'

/** What the person has connected from Claude in this workspace, with the way to end it. */
export function OwnAssistants() {
  const { t } = useTranslation('ui-settings')
  const userId = useUserId()
  const { connections, revokedAt, revoke } = useMcpOAuthStatus(useWorkspaceId())
  const own = connections.filter(({ user_id }) => user_id === userId)
  if (own.length === 0 && !revokedAt) return null
  return (
    <section className="mt-6">
      <h2 className="pb-2 text-xs font-medium text-subtle-foreground">{t('mcp.assistants', 'Assistants')}</h2>
      {own.length > 0 ? (
        <ConnectionList connections={own} revoke={revoke} />
      ) : (
        <p className="flex justify-between gap-3 border-y py-3 text-sm text-muted-foreground">
          {t('mcp.disconnected', 'Claude is no longer connected. To change that, connect it again in Claude.')}
          <Day value={revokedAt} />
        </p>
      )}
    </section>
  )
}
