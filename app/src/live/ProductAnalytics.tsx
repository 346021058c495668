import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useProductAnalytics } from '~/packages/core/activity/productAnalytics'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'

/** Counts the pages that people open, where a service for that is configured. */
export function ProductAnalytics() {
  const { identify, reset, page } = useProductAnalytics()
  const { session } = useOmnarSession()
  const { pathname } = useLocation()
  const { user_id: id, email, display_name: name, tenant_id: workspaceId, tenant_name: workspaceName } = session ?? {}
  useEffect(() => {
    if (!id) return undefined
    identify({ id, email, name, workspaceId, workspaceName })
    return reset
  }, [id, email, name, workspaceId, workspaceName, identify, reset])
  // Ids of records in the address are nobody's business there.
  const place = pathname.replace(/[\da-f]{8}-[\da-f-]{27}/g, ':id')
  useEffect(() => page(location.origin + place), [place, page])
  return null
}
