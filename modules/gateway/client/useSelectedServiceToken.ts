import { queryOptions, useQuery } from '@tanstack/react-query'
import { useSyncExternalStore } from 'react'
import { callFunction } from '~/packages/db/callFunction'
import { localText } from '~/packages/db/textStore'

const key = 'selected_service_token'
const listeners = new Set<() => void>()

export const readSelectedServiceToken = (): string | null => localText.get(key)

/** Keeps which application is looked at, by the id of its token and never by the token itself. */
export function writeSelectedServiceToken(id?: string): void {
  if (id) localText.set(key, id)
  else localText.remove(key)
  for (const tell of listeners) tell()
}

function follow(tell: () => void): () => void {
  const hear = (event: StorageEvent) => event.key === key && tell()
  listeners.add(tell)
  window.addEventListener('storage', hear)
  return () => {
    listeners.delete(tell)
    window.removeEventListener('storage', hear)
  }
}

/** The choice holds in all tabs of the browser. */
export const useSelectedServiceToken = () => ({
  selectedToken: useSyncExternalStore(follow, readSelectedServiceToken),
  setSelectedToken: writeSelectedServiceToken,
  clearSelectedToken: () => writeSelectedServiceToken(),
})

export const serviceTokensQuery = queryOptions({
  queryKey: ['gateway-service-tokens'],
  queryFn: () => callFunction('gateway-service-tokens', { action: 'list' }, 'tokens'),
})

/** What the chosen application is called in the records of the gateway; undefined for all of them. */
export function useSelectedApplication(): string | undefined {
  const { selectedToken } = useSelectedServiceToken()
  const { data } = useQuery(serviceTokensQuery)
  return data?.find(({ id }) => id === selectedToken)?.name
}
