import { useSearchParams } from 'react-router'
import { allDocuments } from './address'

/** What the address says of the page: which folder, which documents of it, and which one is open. */
export function useKnowledgePlace() {
  const [params, setParams] = useSearchParams()
  const wanted = params.get('folder') ?? undefined
  return {
    /** Nothing has been chosen yet: on phones the folders show. */
    isStart: !wanted,
    folderId: wanted === allDocuments ? undefined : wanted,
    documentId: params.get('document') ?? undefined,
    page: Number(params.get('page')) || 1,
    search: params.get('search') ?? '',
    documentHref(id: string) {
      const next = new URLSearchParams(params)
      next.set('document', id)
      return `?${next}`
    },
    go(changes: Record<string, string | undefined>, replace = false) {
      setParams(
        (before) => {
          for (const [name, value] of Object.entries(changes)) {
            if (value) before.set(name, value)
            else before.delete(name)
          }
          return before
        },
        { replace },
      )
    },
  }
}
