import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import type { AssistantConnection } from './connectorData'
import { useAccessWords } from './useAccessWords'
import type { useMcpOAuthStatus } from './useConnector'
import { MarkedText } from '~/shared/ui/MarkedText'

type Props = {
  connections: AssistantConnection[]
  revoke: ReturnType<typeof useMcpOAuthStatus>['revoke']
  /** Several people have one. */
  namesPeople?: boolean
}

/** Assistants that people have connected, each person with the way to end that. */
export function ConnectionList({ connections, revoke, namesPeople = false }: Props) {
  const { t } = useTranslation('ui-settings')
  const accessWords = useAccessWords()
  if (connections.length === 0) {
    return <p className="text-sm text-muted-foreground">{t('mcp.nobody', 'Nobody has connected Claude yet')}</p>
  }
  // One person may have it in several applications, which end together.
  const people = new Set(connections.map(({ user_id }) => user_id))
  const disconnect = async (userId: string, name: string) => {
    const isMeant = await askToConfirm({
      title: t('mcp.disconnectAsk', 'Disconnect {{name}}?', { name }),
      text: t('mcp.disconnectText', 'Claude is refused at once, and has to be connected again.'),
      action: t('integrations.disconnect', 'Disconnect'),
    })
    if (isMeant) revoke.mutate(userId)
  }
  return (
    <ul className="divide-y border-y">
      {[...people].map((userId) => {
        const own = connections.filter(({ user_id }) => user_id === userId)
        const applications = [...new Set(own.map(({ application }) => application))].join(comma())
        const name = namesPeople ? own[0]?.name || applications : applications
        const used = own
          .flatMap(({ last_used_at }) => last_used_at ?? [])
          .toSorted()
          .at(-1)
        return (
          <li key={userId} className="flex items-center gap-3 py-3">
            <span className="min-w-0 flex-1">
              <span className="block truncate text-sm font-medium">{name}</span>
              <span className="mt-0.5 block text-xs text-muted-foreground">
                {namesPeople && `${applications} · `}
                {accessWords(own.flatMap(({ access }) => access))}
                {used && (
                  <>
                    {' · '}
                    <MarkedText
                      text={t('mcp.lastUsed', 'Last used {{when}}')}
                      values={{ when: <Moment value={used} /> }}
                    />
                  </>
                )}
              </span>
            </span>
            <Button
              aria-label={t('mcp.disconnectNamed', 'Disconnect {{name}}', { name })}
              loading={revoke.isPending && revoke.variables === userId}
              onClick={() => disconnect(userId, name)}
            >
              {t('integrations.disconnect', 'Disconnect')}
            </Button>
          </li>
        )
      })}
    </ul>
  )
}
