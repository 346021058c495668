import { Check } from 'lucide-react'
import type { RefObject } from 'react'
import { useTranslation } from 'react-i18next'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { canBeDone, type CatchUpItem } from './catchUp'
import { CatchUpRow, rowHeight } from './CatchUpRow'

type Props = {
  items: CatchUpItem[]
  label: string
  scroller: RefObject<HTMLElement | null>
  /** The height of what stands over them in the scroller, in pixels. */
  above: number
  onOpen: (item: CatchUpItem) => void
  onDone: (item: CatchUpItem) => void
}

/** The entries of one group, of which only those in view are drawn. */
export function CatchUpItems({ items, label, scroller, above, onOpen, onDone }: Props) {
  const { t } = useTranslation('essentials')
  const doneLabel = t('catchUp.markDone', 'Mark as done')
  const { first, end, style } = useRowsInView({ scroller, count: items.length, rowHeight, above })
  return (
    <ul aria-label={label} style={style}>
      {items.slice(first, end).map((item) => (
        <CatchUpRow
          key={item.id}
          item={item}
          onOpen={() => onOpen(item)}
          actions={
            canBeDone(item) ? [{ icon: Check, label: doneLabel, shortcut: 'E', onClick: () => onDone(item) }] : []
          }
        />
      ))}
    </ul>
  )
}
