import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useConnection } from './useConnection'

/** Whose account a connection uses, in one line; undefined without one. */
export function useAccountLine({ account, key, state }: ReturnType<typeof useConnection>): string | undefined {
  const { t, i18n } = useTranslation('ui-settings')
  if (!account) {
    if (!key) return undefined
    const { account_name: name, last_four: end, masked_key: masked, connected_by: by } = key
    return [
      name,
      masked ?? t('integrations.keyEnding', 'Key ending in {{end}}', { end }),
      by && t('integrations.by', 'connected by {{name}}', { name: by }),
    ]
      .filter(Boolean)
      .join(' · ')
  }
  const { account_name, account_email, connected_by, expired_at, owner } = account
  const by =
    owner === 'workspace' && connected_by && t('integrations.by', 'connected by {{name}}', { name: connected_by })
  const day =
    expired_at && new Intl.DateTimeFormat(i18n.language, { day: 'numeric', month: 'long' }).format(new Date(expired_at))
  const ended = state === 'expired' && day && t('integrations.ended', 'ended on {{day}}', { day })
  return [account_name, account_email, by, ended].filter(Boolean).join(' · ')
}
