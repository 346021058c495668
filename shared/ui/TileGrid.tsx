import {
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
} from 'react'
import { useRowsInView } from './useRowsInView'

const [narrowest, gapX, gapY, words] = [160, 16, 20, 44]

type Props<Tile> = {
  scroller: RefObject<HTMLDivElement | null>
  tiles: Tile[]
  isList?: boolean
  /** The link or button in a tile carries `data-file`, so that arrows go from one to the next. */
  drawTile: (tile: Tile) => ReactNode
  /** The last of them are in view. */
  onEnd?: () => void
  label: string
  /** For tiles of another shape: how many stand beside each other on a width, and how high a row is with the gap below it. */
  shape?: (width: number) => { columns: number; rowHeight: number }
}

/** The columns for a width, and how high a row is then. */
function gridOf(width: number, isList: boolean) {
  if (isList) return { columns: 1, rowHeight: 48 }
  const columns = Math.max(2, Math.floor((width + gapX) / (narrowest + gapX)))
  const tile = (width - gapX * (columns - 1)) / columns
  return { columns, rowHeight: Math.round(tile * 0.75 + words + gapY) }
}

/** Equal tiles, or rows, of which only those in view are in the document. */
export function TileGrid<Tile extends { id: string }>({
  scroller,
  tiles,
  isList = false,
  drawTile,
  onEnd,
  label,
  shape = (width) => gridOf(width, isList),
}: Props<Tile>) {
  const box = useRef<HTMLDivElement>(null)
  const [place, setPlace] = useState({ width: 0, above: 0 })
  const { columns, rowHeight } = shape(place.width)
  const count = Math.ceil(tiles.length / columns)
  const spare = isList ? 6 : 1
  const { first, end, style } = useRowsInView({ scroller, count, rowHeight, above: place.above, most: 8, spare })
  const measure = useCallback(() => {
    const { current } = box
    if (!current) return
    const next = { width: current.clientWidth, above: current.offsetTop }
    setPlace((before) => (before.width === next.width && before.above === next.above ? before : next))
  }, [])
  // What stands above may come later.
  useLayoutEffect(measure)
  useLayoutEffect(() => {
    if (!box.current) return undefined
    const sizes = new ResizeObserver(measure)
    sizes.observe(box.current)
    return () => sizes.disconnect()
  }, [measure])
  const isAtEnd = end >= count - 2
  useEffect(() => {
    if (isAtEnd) onEnd?.()
  }, [isAtEnd, tiles.length, onEnd])

  const moveByKeys = (event: KeyboardEvent<HTMLElement>) => {
    const isMirrored = getComputedStyle(event.currentTarget).direction === 'rtl'
    const aside = isMirrored ? -1 : 1
    const steps: Record<string, number> = {
      ArrowRight: aside,
      ArrowLeft: -aside,
      ArrowDown: columns,
      ArrowUp: -columns,
    }
    const step = steps[event.key]
    const links = [...event.currentTarget.querySelectorAll<HTMLElement>('[data-file]')]
    const at = links.findIndex((link) => link === event.target)
    if (!step || at < 0) return
    event.preventDefault()
    links[at + step]?.focus()
  }
  return (
    <div ref={box} className="relative">
      {/* The links in it are reached by themselves; arrows go from one to the next. */}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
      <ul
        aria-label={label}
        onKeyDown={moveByKeys}
        style={{
          ...style,
          display: 'grid',
          alignContent: 'start',
          gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
          gridAutoRows: rowHeight,
          columnGap: gapX,
        }}
      >
        {place.width > 0 &&
          tiles.slice(first * columns, end * columns).map((tile) => <li key={tile.id}>{drawTile(tile)}</li>)}
      </ul>
    </div>
  )
}
