/*
 * Draws a long list of files as a grid with only the rows near the view in the document. The box
 * is measured first, its width gives columns and row height, and useRowsInView turns these into
 * the range of rows to draw. Nothing is drawn until a width is known. Nearing the last row calls
 * onEnd, and arrow keys move the focus between the drawn links.
 */
import { useEffect, useLayoutEffect, useRef, useState, type KeyboardEvent, type ReactNode, type RefObject } from 'react'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { useRowsInView } from '~/shared/ui/useRowsInView'

const [narrowest, gapX, gapY, words] = [160, 16, 20, 44]

type Props = {
  scroller: RefObject<HTMLDivElement | null>
  files: LibraryFile[]
  view: string
  drawTile: (file: LibraryFile) => ReactNode
  /** The last of them are in view. */
  onEnd: () => void
  label: string
}

/** The columns for a width, and how high a row is then. */
function gridOf(width: number, isList: boolean) {
  if (isList) return { columns: 1, rowHeight: 48 }
  // A width of 1000 gives 1016 / 176, so 5 columns of 187.2 each, and a row height of 140.4 + 44 +
  // 20, rounded to 204. The row gap is part of that height, so the grid sets only a column gap.
  const columns = Math.max(2, Math.floor((width + gapX) / (narrowest + gapX)))
  const tile = (width - gapX * (columns - 1)) / columns
  return { columns, rowHeight: Math.round(tile * 0.75 + words + gapY) }
}

/** Equal tiles, or rows, of which only those in view are in the document. */
export function FileGrid({ scroller, files, view, drawTile, onEnd, label }: Props) {
  const box = useRef<HTMLDivElement>(null)
  const [place, setPlace] = useState({ width: 0, above: 0 })
  const { columns, rowHeight } = gridOf(place.width, view === 'list')
  const count = Math.ceil(files.length / columns)
  const spare = view === 'list' ? 6 : 1
  const { first, end, style } = useRowsInView({ scroller, count, rowHeight, above: place.above, most: 8, spare })
  useLayoutEffect(() => {
    const { current } = box
    if (!current) return undefined
    const measure = () => {
      const next = { width: current.clientWidth, above: current.offsetTop }
      // Returning the old object when nothing changed spares a render for each report of the
      // observer.
      setPlace((before) => (before.width === next.width && before.above === next.above ? before : next))
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(current)
    return () => sizes.disconnect()
  }, [])
  const isAtEnd = end >= count - 2
  useEffect(() => {
    // Runs again when the number of files changes, so a page too short to fill the view is
    // followed by the next. An empty list counts as at its end.
    if (isAtEnd) onEnd()
  }, [isAtEnd, files.length, onEnd])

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
    // Only drawn links can be reached; a step past the first or last of them finds nothing and
    // leaves the focus where it is.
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
          files.slice(first * columns, end * columns).map((file) => <li key={file.id}>{drawTile(file)}</li>)}
      </ul>
    </div>
  )
}
