import { useEffect } from 'react'
import { useParams } from 'react-router'

/** Films for people outside have a page in a document of its own. */
export function ToSharedFilm() {
  const { link = '' } = useParams()
  useEffect(() => location.replace(`/p/r/${encodeURIComponent(link)}`), [link])
  return null
}
