import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useNow } from '~/shared/ui/useNow'
import { tokenExpiryLabel } from '~/modules/gateway/client/tokenExpiry'
import { serviceTokensQuery, useSelectedServiceToken } from '~/modules/gateway/client/useSelectedServiceToken'
import { NewTokenDialog } from './NewTokenDialog'
import { MarkedText } from '~/shared/ui/MarkedText'

/** The tokens with which applications of the platform ask the gateway. */
export function ServiceTokens() {
  const { t, i18n } = useTranslation('gateway')
  const queryClient = useQueryClient()
  const now = useNow()
  const [isAdding, setAdding] = useState(false)
  const mayChange = opensArea(useOperatorAreas(), 'health')
  const { selectedToken, clearSelectedToken } = useSelectedServiceToken()
  const revoke = useMutation({
    mutationFn: (id: string) => callFunction('gateway-service-tokens', { action: 'revoke', id }),
    meta: { failureTitle: t('tokens.notRevoked', 'The token could not be revoked') },
    onSuccess: (_, id) => {
      if (id === selectedToken) clearSelectedToken()
      return queryClient.invalidateQueries({ queryKey: serviceTokensQuery.queryKey })
    },
  })
  const askToRevoke = async (id: string, name: string) => {
    const isMeant = await askToConfirm({
      title: t('tokens.revokeAsk', 'Revoke the token of {{name}}?', { name }),
      text: t('tokens.revokeText', 'The application loses access at once. This cannot be undone.'),
      action: t('tokens.revoke', 'Revoke'),
      danger: true,
    })
    if (isMeant) revoke.mutate(id)
  }
  return (
    <FormSection
      columns={1}
      title={t('workspaceSwitcher.serviceTokens', 'Service Tokens')}
      text={t('tokens.text', 'An application needs one to use AI by itself')}
    >
      <QueryView query={useQuery(serviceTokensQuery)} size="panel">
        {(tokens) => (
          <ul className="text-sm">
            {tokens.map(({ id, name, made_by, workspace_name, expires_at, last_used_at }) => {
              const { label, isExpired, isExpiringSoon } = tokenExpiryLabel(expires_at, now, t, i18n.language)
              return (
                <li key={id} className="flex min-h-14 items-center gap-3 border-b py-2 last:border-0">
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{name}</span>
                    <span className="block truncate text-xs text-muted-foreground">
                      {[made_by, workspace_name].filter(Boolean).join(' · ')}
                      {last_used_at && (
                        <>
                          {(made_by || workspace_name) && ' · '}
                          <MarkedText
                            text={t('tokens.used', 'Last used {{when}}')}
                            values={{ when: <Moment value={last_used_at} /> }}
                          />
                        </>
                      )}
                    </span>
                  </span>
                  <StatusBadge
                    status={label}
                    label={label}
                    variant={isExpired ? 'red' : isExpiringSoon ? 'amber' : 'neutral'}
                  />
                  {mayChange && (
                    <Button size="sm" loading={revoke.isPending} onClick={() => askToRevoke(id, name)}>
                      {t('tokens.revoke', 'Revoke')}
                    </Button>
                  )}
                </li>
              )
            })}
            {tokens.length === 0 && (
              <li className="text-muted-foreground">{t('workspaceSwitcher.noServiceTokens', 'No service tokens')}</li>
            )}
          </ul>
        )}
      </QueryView>
      {mayChange && (
        <div>
          <Button icon={Plus} onClick={() => setAdding(true)}>
            {t('tokens.new', 'New service token')}
          </Button>
        </div>
      )}
      {isAdding && <NewTokenDialog onClose={() => setAdding(false)} />}
    </FormSection>
  )
}
