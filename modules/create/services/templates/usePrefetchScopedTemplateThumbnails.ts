import { useEffect } from 'react'
import { useMicroAppTemplateScope } from '~/packages/core/templates/useMicroAppTemplateScope'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** In the phone application the pictures of the collection that it offers first are there before somebody opens the templates. */
export function usePrefetchScopedTemplateThumbnails(): void {
  const workspaceId = useWorkspaceId()
  const scope = useMicroAppTemplateScope()
  const collection = scope?.templates_disabled ? undefined : scope?.collection_id_allowlist[0]
  useEffect(() => {
    if (!collection || !workspaceId) return undefined
    const leaving = new AbortController()
    void import('./warmThumbnails').then(({ warmThumbnails }) =>
      warmThumbnails(workspaceId, collection, leaving.signal),
    )
    return () => leaving.abort()
  }, [collection, workspaceId])
}
