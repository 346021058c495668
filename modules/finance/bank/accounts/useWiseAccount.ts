import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { insertBankAccount } from '~/modules/finance/bank/bankData'
import { useRefreshBank } from '~/modules/finance/bank/useRefreshBank'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { useConnection } from '~/shared/connections/useConnection'
import { useCaller } from '~/shared/records/useCaller'

export type WiseProfile = NonNullable<FunctionAnswer<'wise-accounts'>['profiles']>[number]

export const importWise = (workspace_id: string, account_id: string) =>
  callFunction('wise-accounts', { action: 'import', workspace_id, account_id }, 'imported')

/** An account that Wise keeps, from the key to its first lines. */
export function useWiseAccount(onConnected: (imported: number | null) => void) {
  const { t } = useTranslation('bank')
  const caller = useCaller()
  const refresh = useRefreshBank()
  const { selectedEntityId } = useSelectedEntity()
  const connection = useConnection('wise', 'workspace')
  const isActive = connection.state === 'connected'
  const [id] = useState(() => crypto.randomUUID())
  const [form, setForm] = useState({ apiKey: '', name: '', profileId: '', currency: '' })
  const [problem, setProblem] = useState<{ field: 'apiKey' | 'profileId' | 'name'; text: string }>()
  const apiKey = form.apiKey.trim()
  const hasKey = apiKey !== '' || isActive
  const noKey = {
    field: 'apiKey' as const,
    text: t('finance:bankAccount.wiseApiKeyRequired', 'Enter your Wise API key'),
  }

  const choose = (profile: WiseProfile | undefined) =>
    setForm((now) => ({
      ...now,
      profileId: profile?.id ?? '',
      currency: profile?.currencies[0] ?? '',
      name: now.name || (profile ? `Wise ${profile.name}` : ''),
    }))
  const fetching = useMutation({
    mutationFn: async () => {
      const wish = { action: 'profiles', workspace_id: caller().workspaceId, ...(apiKey && { api_key: apiKey }) }
      return callFunction('wise-accounts', wish, 'profiles')
    },
    meta: { tellsFailure: true },
    onSuccess: (profiles) => {
      choose(profiles.length === 1 ? profiles[0] : undefined)
      const none = t('finance:bankAccount.wiseNoProfiles', 'No Wise accounts found for this API key')
      setProblem(profiles.length === 0 ? { field: 'apiKey', text: none } : undefined)
    },
    onError: (error) => {
      const otherwise = t('finance:bankAccount.wiseProfilesFailed', 'Could not load Wise accounts')
      setProblem({ field: 'apiKey', text: reasonOf(error, otherwise) })
    },
  })
  const connecting = useMutation({
    mutationFn: async () => {
      const { workspaceId } = caller()
      // One that is stored already serves all profiles.
      if (apiKey) await connection.connect.mutateAsync({ api_key: apiKey, profile_id: form.profileId })
      await insertBankAccount(workspaceId, id, {
        account_name: form.name.trim(),
        bank_name: 'Wise',
        provider: 'wise',
        currency: form.currency,
        current_balance: 0,
        entity_id: selectedEntityId,
        metadata: { profile_id: form.profileId },
      })
      // The account shows why its lines could not be read.
      return importWise(workspaceId, id).catch(() => null)
    },
    meta: { tellsFailure: true },
    onSuccess: async (imported) => {
      await refresh('chart-of-accounts')
      onConnected(imported)
    },
    onError: (error) =>
      setProblem({ field: 'apiKey', text: reasonOf(error, t('wise.failed', 'Wise could not be connected')) }),
  })
  const connect = () => {
    if (!hasKey) return setProblem(noKey)
    if (!form.profileId) {
      const text = t('finance:bankAccount.wiseSelectProfile', 'Fetch and select which Wise account to connect')
      return setProblem({ field: 'profileId', text })
    }
    if (!form.name.trim())
      return setProblem({ field: 'name', text: t('finance:bankAccount.enterAccountName', 'Enter an account name') })
    connecting.mutate()
  }
  return {
    form,
    problem,
    isActive,
    profiles: fetching.data,
    isFetching: fetching.isPending,
    isConnecting: connecting.isPending,
    change: (part: Partial<typeof form>) => {
      setProblem(undefined)
      setForm((now) => ({ ...now, ...part }))
    },
    choose,
    fetch: () => (hasKey ? fetching.mutate() : setProblem(noKey)),
    connect,
  }
}
export type WiseControl = ReturnType<typeof useWiseAccount>
