import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { FormSection } from '~/shared/ui/FormSection'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import type { ServiceToken } from './connectorData'
import { NewTokenDialog } from './NewTokenDialog'
import { useAccessWords } from './useAccessWords'
import { useMcpServiceTokens } from './useConnector'
import { MarkedText } from '~/shared/ui/MarkedText'

/** Tokens for programs in which nobody can sign in. */
export function TokenSection({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('ui-settings')
  const accessWords = useAccessWords()
  const now = useNow()
  const { query, create, revoke } = useMcpServiceTokens(workspaceId)
  const [isMaking, setMaking] = useState(false)
  const askToRevoke = async ({ id, name }: ServiceToken) => {
    const isMeant = await askToConfirm({
      title: t('mcp.revokeAsk', 'Revoke {{name}}?', { name }),
      text: t('mcp.revokeText', 'Whoever uses it is refused at once. It can’t be restored.'),
      action: t('mcp.revoke', 'Revoke'),
      danger: true,
    })
    if (isMeant) revoke.mutate(id)
  }
  return (
    <FormSection
      columns={1}
      title={t('mcp.tokens', 'Tokens')}
      text={t(
        'mcp.tokensText',
        'For programs where nobody can sign in. Each reads what the person who made it can see',
      )}
    >
      <QueryView query={query} size="inline">
        {({ tokens }) =>
          tokens.length > 0 && (
            <ul className="divide-y border-y">
              {tokens.map((token) => (
                <li key={token.id} className="flex items-center gap-3 py-3">
                  <span className="min-w-0 flex-1">
                    <span className="flex items-center gap-2">
                      <span className="truncate text-sm font-medium">{token.name}</span>
                      {token.expires_at && new Date(token.expires_at) < now && (
                        <Tag color="red">{t('mcp.ended', 'Ended')}</Tag>
                      )}
                    </span>
                    <span className="mt-0.5 block text-xs text-muted-foreground">
                      {[accessWords(token.permissions.mcp), token.made_by].filter(Boolean).join(' · ')}
                    </span>
                    <span className="block text-xs text-muted-foreground">
                      <MarkedText
                        text={t('mcp.ends', 'Ends {{when}}')}
                        values={{ when: <Day value={token.expires_at} /> }}
                      />{' '}
                      ·{' '}
                      {token.last_used_at ? (
                        <>
                          <MarkedText
                            text={t('mcp.lastUsed', 'Last used {{when}}')}
                            values={{ when: <Moment value={token.last_used_at} /> }}
                          />
                        </>
                      ) : (
                        t('mcp.neverUsed', 'Not used yet')
                      )}
                    </span>
                  </span>
                  <Button
                    aria-label={t('mcp.revokeNamed', 'Revoke {{name}}', { name: token.name })}
                    loading={revoke.isPending && revoke.variables === token.id}
                    onClick={() => askToRevoke(token)}
                  >
                    {t('mcp.revoke', 'Revoke')}
                  </Button>
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
      <div>
        <Button icon={Plus} onClick={() => setMaking(true)}>
          {t('mcp.newToken', 'New token')}
        </Button>
      </div>
      {isMaking && (
        <NewTokenDialog
          create={create}
          onClose={() => {
            create.reset()
            setMaking(false)
          }}
        />
      )}
    </FormSection>
  )
}
