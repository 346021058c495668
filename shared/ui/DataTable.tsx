import { useLayoutEffect, useRef, useState, type ReactNode, type RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ListRow, type ListRowContent } from './ListRow'
import { shownEntries, type MenuEntry } from './menuEntries'
import { MoreMenu } from './MoreMenu'
import type { SortValue } from './sortRows'
import { TableFoot } from './TableFoot'
import { TableHead } from './TableHead'
import { TableRow } from './TableRow'
import { columnsThatFit, trackOf, withWidths, type ColumnSize } from './tableColumns'
import { useMatchMedia } from './useMatchMedia'
import { usePersistedState } from './usePersistedState'
import { useRowKeys } from './useRowKeys'
import { useRowsInView } from './useRowsInView'
import { useSortedRows } from './useSortedRows'

export type TableColumn<Row> = ColumnSize & {
  id: string
  label: string
  /** The first column holds the link that opens the row, or a `RowButton`. */
  cell: (row: Row) => ReactNode
  isSortable?: boolean
  /** For lists that are here as a whole: the table then sorts by this itself. */
  sortBy?: (row: Row) => SortValue
  /** Numbers and amounts stand at the end of their column. */
  isEnd?: boolean
}

export type TableSort = { id: string; isDescending: boolean }

export type TableSelection = { ids: ReadonlySet<string>; onChange: (ids: Set<string>) => void }

export type DataTableProps<Row> = {
  /** What the rows are, for screen readers. */
  label: string
  rows: Row[]
  columns: TableColumn<Row>[]
  /** How a row is called in the labels of its box and its menu. */
  nameOf: (row: Row) => string
  sort?: TableSort
  onSort?: (columnId: string) => void
  /** Without it rows cannot be chosen. */
  selection?: TableSelection
  menuOf?: (row: Row) => MenuEntry[]
  /** The row that is shown beside the table, which then hears the arrows, too. */
  openId?: string
  /** The same record on a phone, which has the menu of the row unless it says another one. */
  listRow: (row: Row) => ListRowContent & { href?: string; onOpen?: () => void }
  /** Rows of 32 pixels, for ledgers and the like. */
  isCompact?: boolean
  scroller?: RefObject<HTMLDivElement | null>
  /** Sums by the id of their column. They stay in view below the rows. */
  sums?: Record<string, ReactNode>
  /** Follows the last row and scrolls with it: what is still on its way. */
  after?: ReactNode
}

const [boxWidth, menuWidth] = [44, 48]
/** What stands before and after the columns: their margin is 12 pixels wide, and as much belongs to the cells. */
const side = 'max(12px, var(--part-margin, 1.5rem))'
const edge = `calc(${side} - 12px)`
const usual: Record<string, number | undefined> = {}

/** Records in rows. J and K or the arrows walk through them, X chooses one, Enter opens it. On phones a long press chooses. */
export function DataTable<Row extends { id: string }>(props: DataTableProps<Row>) {
  const { t } = useTranslation('common')
  const { label, nameOf, selection, menuOf, openId, listRow, isCompact = false, sums, after } = props
  const sorted = useSortedRows(props)
  const { rows } = sorted
  const ownScroller = useRef<HTMLDivElement>(null)
  const scroller = props.scroller ?? ownScroller
  const isPhone = !useMatchMedia('(min-width: 48rem)')
  const room = useWidth(scroller, !isPhone)
  const [widths, setWidths] = usePersistedState(`zorvex:column_widths:${props.columns[0]?.id}:${label}`, usual)
  const keys = useRowKeys(scroller, rows, selection, openId !== undefined)
  const rowHeight = isPhone ? 71 : isCompact ? 32 : 40
  const { first, end, style } = useRowsInView({ scroller, count: rows.length, rowHeight })
  const drawn = rows.slice(first, end)

  if (isPhone) {
    return (
      // The page scrolls as a whole: what stands above the list would leave it half of the window.
      <div ref={scroller} className="flex-none">
        <ul aria-label={label} style={style} className="divide-y border-t">
          {drawn.map((row) => (
            <li key={row.id}>
              <ListRow
                menu={
                  menuOf &&
                  shownEntries(menuOf(row)).length > 0 && <MoreMenu name={nameOf(row)} entries={menuOf(row)} />
                }
                {...listRow(row)}
                choice={
                  selection && {
                    label: t('selectRow', 'Select {{name}}', { name: nameOf(row) }),
                    isOn: selection.ids.has(row.id),
                    isChoosing: selection.ids.size > 0,
                    onToggle: () => keys.choose(row, !selection.ids.has(row.id), false),
                  }
                }
              />
            </li>
          ))}
        </ul>
        {after}
      </div>
    )
  }

  const taken = (selection ? boxWidth : 12) + (menuOf ? menuWidth : 12)
  const columns = withWidths(columnsThatFit(props.columns, room - taken), widths)
  const pulled = columns.some(({ id }) => widths[id] !== undefined)
    ? { minWidth: columns.reduce((sum, { width }) => sum + width, taken) }
    : undefined
  const start = selection ? `calc(20px + ${side})` : edge
  const tracks = [start, ...columns.map(trackOf), menuOf ? `${menuWidth}px` : edge].join(' ')
  return (
    // Where the page keeps a margin itself, the words begin below its title, and the rows a little before.
    <div ref={scroller} className="scroll-region mx-[min(0px,var(--part-margin,1.5rem)_-_12px)]">
      <div
        role="table"
        aria-label={label}
        aria-rowcount={rows.length + 1}
        style={pulled}
        className="min-w-max text-sm md:min-w-full"
      >
        <TableHead
          {...props}
          {...sorted}
          columns={columns}
          tracks={tracks}
          onWidth={(id, width) => setWidths((before) => ({ ...before, [id]: width }))}
        />
        {/* Keys are heard on the way up from the links in the rows. */}
        {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
        <div role="rowgroup" tabIndex={-1} onKeyDown={keys.press} style={style} className="outline-none">
          {drawn.map((row) => (
            <TableRow
              key={row.id}
              row={row}
              name={nameOf(row)}
              columns={columns}
              tracks={tracks}
              isCompact={isCompact}
              isOpen={row.id === openId}
              isChosen={selection?.ids.has(row.id)}
              onChoose={selection && ((isChosen, isSpan) => keys.choose(row, isChosen, isSpan))}
              menu={menuOf?.(row)}
            />
          ))}
        </div>
        {sums && <TableFoot columns={columns} tracks={tracks} cells={sums} />}
      </div>
      {after}
    </div>
  )
}

/** How much room there is; none is known before the first drawing, which then holds all columns. Each width draws all rows anew. */
function useWidth(element: RefObject<HTMLElement | null>, isWanted: boolean): number {
  const [width, setWidth] = useState(Infinity)
  useLayoutEffect(() => {
    if (!element.current || !isWanted) return
    const observer = new ResizeObserver(([entry]) => entry && setWidth(entry.contentRect.width))
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [element, isWanted])
  return width
}
