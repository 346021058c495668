import { useEffect } from 'react'
import { Navigate, useParams } from 'react-router'

/** My Projects, with sheets only. */
export const SheetList = () => <Navigate to="/create/projects?kind=sheet" replace />

/** Visitors have a page of their own, which starts from another document. */
export function SharedSheet() {
  const { token = '' } = useParams()
  useEffect(() => location.replace(`/p/d/${encodeURIComponent(token)}`), [token])
  return null
}
