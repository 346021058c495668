import { queryOptions } from '@tanstack/react-query'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import { localText, readJson } from '~/packages/db/textStore'

/** As the sign-in service calls them; "azure" is Microsoft. */
export type Provider = 'google' | 'azure' | 'apple'

const known: Provider[] = ['google', 'azure', 'apple']

/** What was offered last, so that the page stands still while it asks again. */
const storedKey = 'zorvex:sign_in_providers'

async function readProviders(signal: AbortSignal): Promise<Provider[]> {
  const answer = await fetch(`${backendAddress}/auth/v1/settings`, { headers: { apikey: backendKey }, signal })
  if (!answer.ok) throw new Error(`The settings of the sign-in could not be read (${answer.status})`)
  const { external }: { external: Record<string, boolean | undefined> } = await answer.json()
  const offered = known.filter((provider) => external[provider])
  localText.set(storedKey, JSON.stringify(offered))
  return offered
}

/** The providers that are set up: no other is shown. */
export const providersQuery = queryOptions({
  queryKey: ['sign-in-providers'],
  queryFn: ({ signal }) => readProviders(signal),
  initialData: () => readJson<Provider[]>(localText.get(storedKey)),
  initialDataUpdatedAt: 0,
  staleTime: 60 * 60_000,
})
