import { useCallback, useState, type ReactNode } from 'react'
import { AddProperty } from './AddProperty'
import { FoldedAway, type FoldedAwayProperty } from './foldedAway'

type Props = {
  /** Where people come to fill in what is missing. */
  showsEmpty?: boolean
  children: ReactNode
}

/** The properties of a record, one below the other. What has no value waits in a menu. */
export function PropertyList({ showsEmpty, children }: Props) {
  const [folded, setFolded] = useState<FoldedAwayProperty[]>([])
  const fold = useCallback((one: FoldedAwayProperty) => {
    setFolded((before) => [...before, one])
    return () => setFolded((before) => before.filter((other) => other !== one))
  }, [])
  return (
    <FoldedAway value={showsEmpty ? null : fold}>
      <dl className="min-w-0">{children}</dl>
      <AddProperty entries={folded} />
    </FoldedAway>
  )
}
