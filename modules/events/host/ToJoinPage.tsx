import { useEffect } from 'react'

/** Codes are typed on the page for guests, which has a document of its own. */
export function ToJoinPage() {
  useEffect(() => location.replace('/p/e'), [])
  return null
}
