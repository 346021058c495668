import { useState } from 'react'
import { useSearchParams } from 'react-router'

/** The id of the project that the address names, or of a new one, which the address names as soon as something is written. */
export function useProjectId(parameters = ['id', 'design']): { id: string; isBegun: boolean } {
  const [search] = useSearchParams()
  const named = parameters.map((parameter) => search.get(parameter)).find((one) => one !== null)
  const [begun, setBegun] = useState(() => ({ id: crypto.randomUUID(), isNamed: false }))
  if (named === begun.id && !begun.isNamed) setBegun({ ...begun, isNamed: true })
  // Whoever comes back to what was begun here opens it as it was saved.
  if (begun.isNamed && named !== begun.id) setBegun({ id: crypto.randomUUID(), isNamed: false })
  const id = named ?? begun.id
  return { id, isBegun: id === begun.id }
}
