import { Navigate, useParams } from 'react-router'

/** My Projects, with documents only. */
export const DocumentList = () => <Navigate to="/create/projects?kind=document" replace />

export function OneDocument() {
  const { id = '' } = useParams()
  return <Navigate to={`/create/document-editor?id=${encodeURIComponent(id)}`} replace />
}
