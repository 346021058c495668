import { useSearchParams } from 'react-router'

export const vaultAddress = '/ops/passwords'

export const collectionAddress = (id: string): string => `${vaultAddress}?collection=${id}`

/** What is open on the page, by ids alone: names have no place in a history of addresses. */
export function useVaultPlace() {
  const [params, setParams] = useSearchParams()
  const change = (changes: Record<string, string | undefined>) =>
    setParams(
      (now) => {
        for (const [name, value] of Object.entries(changes)) {
          if (value) now.set(name, value)
          else now.delete(name)
        }
        return now
      },
      { replace: !('collection' in changes) },
    )
  return {
    collectionId: params.get('collection') ?? undefined,
    itemId: params.get('item') ?? undefined,
    tab: params.get('tab') ?? '',
    openItem: (item: string | undefined) => change({ item }),
    openTab: (tab: string) => change({ tab, item: undefined }),
    openCollection: (collection: string | undefined, item?: string) => change({ collection, item, tab: undefined }),
  }
}
