import type { RefObject } from 'react'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import type { CatchUpItem } from './catchUp'
import { CatchUpRow, rowHeight, type RowAction } from './CatchUpRow'

type Props = {
  items: CatchUpItem[]
  label: string
  scroller: RefObject<HTMLElement | null>
  /** The height of what stands over them in the scroller, in pixels. */
  above: number
  onOpen: (item: CatchUpItem) => void
  /** The same list for the same entry, or it is drawn anew. */
  actionsOf: (item: CatchUpItem) => RowAction[]
}

/** The entries of one group, of which only those in view are drawn. */
export function CatchUpItems({ items, label, scroller, above, onOpen, actionsOf }: Props) {
  const { first, end, style } = useRowsInView({ scroller, count: items.length, rowHeight, above })
  // What the backend wrote is English until the sentences of the reader are here.
  const isReady = useTextsReady('notices')
  return (
    <ul aria-label={label} style={style}>
      {(isReady ? items.slice(first, end) : []).map((item) => (
        <CatchUpRow key={item.id} item={item} onOpen={onOpen} actions={actionsOf(item)} />
      ))}
    </ul>
  )
}
