import { useState } from 'react'
import { useSearchParams } from 'react-router'

/** The id of the project that the address names, or of a new one, which the address names as soon as something is written. */
export function useProjectId(): { id: string; isBegun: boolean } {
  const [search] = useSearchParams()
  const named = search.get('id') ?? search.get('design')
  const [begun, setBegun] = useState(() => ({ id: crypto.randomUUID(), isNamed: false }))
  if (named === begun.id && !begun.isNamed) setBegun({ ...begun, isNamed: true })
  if (!named && begun.isNamed) setBegun({ id: crypto.randomUUID(), isNamed: false })
  const id = named ?? begun.id
  return { id, isBegun: id === begun.id }
}
