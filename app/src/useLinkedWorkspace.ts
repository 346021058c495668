import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { parseWorkspaceSubdomain } from '~/packages/core/hosts/workspaceHost'

/**
 * The workspace that the opened address names: by its host, or by `?workspace=halden-shop` where workspaces have no
 * hosts. It counts until the person goes on from there.
 */
export function useLinkedWorkspace() {
  const [query, setQuery] = useSearchParams()
  const [hostSlug, setHostSlug] = useState(() => parseWorkspaceSubdomain().slug)
  const forget = () => {
    setHostSlug(null)
    if (!query.has('workspace')) return
    setQuery(
      (present) => {
        present.delete('workspace')
        return present
      },
      { replace: true },
    )
  }
  return { slug: query.get('workspace') ?? hostSlug, forget }
}
