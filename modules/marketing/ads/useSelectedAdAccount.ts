import { useEffect } from 'react'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { localText } from '~/packages/db/textStore'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import type { AdAccount } from './adsData'

const keyOf = (platform: string) => `zorvex:ad_account:${platform}`

/** Remembers the account that was last looked at, for each network. */
export const rememberAdAccount = (platform: string, accountId: string | undefined): void => {
  if (accountId) localText.set(keyOf(platform), JSON.stringify(accountId))
  else localText.remove(keyOf(platform))
}

export function rememberedAdAccount(platform: string): string {
  const kept = localText.get(keyOf(platform))
  return kept ? String(JSON.parse(kept)) : ''
}

/** The account of a network that is chosen: the remembered one, else its default one, else the first. */
export function useSelectedAdAccount(platform: AdPlatform, accounts: AdAccount[] | undefined) {
  const [kept, setKept, forget] = usePersistedState(keyOf(platform), '')
  const raw = kept === 'all' ? '' : kept
  const own = accounts?.filter((one) => one.platform === platform) ?? []
  const isGone = raw !== '' && own.length > 0 && !own.some(({ account_id }) => account_id === raw)
  useEffect(() => {
    if (isGone) forget()
  })
  const chosen = own.find((one) => one.account_id === raw) ?? own.find((one) => one.is_default) ?? own[0]
  return {
    selectedAccountId: chosen?.account_id ?? '',
    rawSelectedAccountId: raw,
    setSelectedAccountId: (id: string) => (id ? setKept(id) : forget()),
  }
}
