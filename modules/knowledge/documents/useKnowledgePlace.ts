import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { allDocuments } from './address'

/** What the address says of the page: which folder, which documents of it, and which one is open. */
export function useKnowledgePlace() {
  const [params, setParams] = useSearchParams()
  const wanted = params.get('folder') ?? undefined
  const document = params.get('document') ?? undefined
  // The address follows a moment later. Until then a removed document would show as missing.
  const [closing, setClosing] = useState<string>()
  if (closing && closing !== document) setClosing(undefined)
  function go(changes: Record<string, string | undefined>, replace = false) {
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
  }
  return {
    /** Nothing has been chosen yet: on phones the folders show. */
    isStart: !wanted,
    folderId: wanted === allDocuments ? undefined : wanted,
    documentId: closing ? undefined : document,
    page: Number(params.get('page')) || 1,
    search: params.get('search') ?? '',
    documentHref(id: string) {
      const next = new URLSearchParams(params)
      next.set('document', id)
      return `?${next}`
    },
    go,
    closeDocument() {
      setClosing(document)
      go({ document: undefined }, true)
    },
  }
}
