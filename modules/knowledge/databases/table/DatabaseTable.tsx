/* A table could not leave out the rows that are out of view. */
/* oxlint-disable jsx-a11y/prefer-tag-over-role */
import { Plus } from 'lucide-react'
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import type { Writing } from '~/modules/knowledge/databases/cells/cellText'
import { narrowest, type ShownColumn, widest } from '~/modules/knowledge/databases/columns'
import type { Question, Row } from '~/modules/knowledge/databases/databases'
import type { ShownRows } from '~/modules/knowledge/databases/useRows'
import type { Colleagues } from './CellMark'
import { type ColumnActs, ColumnHeader } from './ColumnHeader'
import { GroupHeaderRow } from './GroupHeaderRow'
import { groupKey, linesOf } from './shownGroups'
import { type RowActs, TableRow } from './TableRow'
import { useCellKeys } from './useCellKeys'
import { useCellMenu } from './useCellMenu'

const rowHeight = 36

type Props = RowActs & {
  label: string
  columns: ShownColumn[]
  question: Question
  rows: ShownRows
  writing: Writing
  openId: string | undefined
  colleagues: Colleagues
  onSort: (propertyId: string) => void
  onWidth: (propertyId: string, width: number) => void
  /** These are absent for those who may only read. */
  columnActs?: ColumnActs
  onNewRow?: (propertyId?: string) => void
  onDelete?: (row: Row) => void
  /** The button behind the last column. */
  newColumn?: ReactNode
}

/** How wide a column has to be for what is drawn of it. */
function fittingWidth(box: HTMLElement, propertyId: string): number {
  const parts = box.querySelectorAll<HTMLElement>(
    `[data-property="${propertyId}"] [data-cell], [data-column-id="${propertyId}"] > button`,
  )
  const widths = Array.from(parts, (part) => {
    const inside = [...part.children].reduce((sum, child) => sum + child.scrollWidth + 6, 0)
    const cell = part.closest<HTMLElement>('[data-property]')
    // An address has a link beside it, and titles the button that opens their row.
    const beside = cell && part.parentElement === cell ? cell.clientWidth - part.offsetWidth : 0
    return inside + beside + (cell?.matches(':first-child') ? 104 : 24)
  })
  return Math.min(widest, Math.max(narrowest, ...widths))
}

export function DatabaseTable(props: Props) {
  const { t } = useTranslation('kb')
  const { label, columns, question, rows, writing, openId, onSort, onWidth, columnActs, onNewRow, onDelete } = props
  const { colleagues, onOpen, onWrite, onCreate } = props
  const scroller = useRef<HTMLDivElement>(null)
  const [folded, setFolded] = useState<ReadonlySet<string>>(new Set())
  /** The column that is being pulled. */
  const [pulled, setPulled] = useState<{ id: string; width: number }>()

  const visible = useMemo(() => columns.filter(({ isHidden }) => !isHidden), [columns])
  const properties = useMemo(() => visible.map(({ property }) => property), [visible])
  const widthOf = ({ property, width }: ShownColumn) => (pulled?.id === property.id ? pulled.width : width)
  const tracks = visible.map((column) => `${widthOf(column)}px`).join(' ')
  const width = visible.reduce((sum, column) => sum + widthOf(column), 0)

  const grouping = columns.find(({ property }) => property.id === question.group_by)?.property
  const { count, lineAt } = linesOf(rows.count ?? 0, grouping && rows.groups, folded)
  const { first, end, style } = useRowsInView({ scroller, count, rowHeight, above: rowHeight, most: 50, spare: 8 })
  const lines = Array.from({ length: end - first }, (_, index) => lineAt(first + index))
  const places = lines.flatMap((line) => ('place' in line ? [line.place] : []))
  const [from, to] = [places[0] ?? 0, (places.at(-1) ?? 0) + 1]
  // What is asked anew is read from its beginning.
  const asked = JSON.stringify([question.filters, question.sorts, question.group_by, question.search])
  useEffect(() => {
    scroller.current?.scrollTo({ top: 0 })
  }, [asked])
  const { look } = rows
  // oxlint-disable-next-line react-hooks/exhaustive-deps -- what is in view has changed, not who is told
  useEffect(() => look(from, to), [from, to])

  const find = (rowId?: string, propertyId?: string) => {
    const row = places.map(rows.rowAt).find((one) => one?.id === rowId)
    const property = properties.find(({ id }) => id === propertyId)
    return row && property && { row, property }
  }
  const press = useCellKeys(scroller, {
    onNewRow,
    onClear: (rowId, propertyId) => {
      const found = find(rowId, propertyId)
      if (found) onWrite?.(found.row, found.property, null)
    },
  })
  const menu = useCellMenu({ onOpen, onWrite, onDelete }, find)
  const toggle = (key: string) =>
    setFolded((before) => {
      const next = new Set(before)
      if (!next.delete(key)) next.add(key)
      return next
    })

  return (
    <div
      ref={scroller}
      // Whoever arrives in a cell by keys sees it: neither the heads nor the titles lie over it.
      style={{ scrollPaddingInlineStart: visible[0] && widthOf(visible[0]) }}
      className="max-h-[min(48rem,80dvh)] scroll-pt-9 overflow-auto overscroll-x-contain border-t"
    >
      <div role="grid" aria-label={label} aria-rowcount={(rows.count ?? 0) + 1} style={{ minWidth: width + 40 }}>
        <div className="sticky top-0 z-sticky flex h-9 border-b bg-card text-xs font-medium text-muted-foreground">
          <div role="row" style={{ gridTemplateColumns: tracks }} className="grid h-full">
            {visible.map((column, index) => (
              <ColumnHeader
                key={column.property.id}
                property={column.property}
                width={widthOf(column)}
                isTitle={index === 0}
                sort={question.sorts.find(({ property_id }) => property_id === column.property.id)}
                onSort={onSort}
                onResize={(id, next) => setPulled({ id, width: next })}
                onResizeEnd={(id) => {
                  if (pulled) onWidth(id, pulled.width)
                  setPulled(undefined)
                }}
                onDoubleClick={(id) => scroller.current && onWidth(id, fittingWidth(scroller.current, id))}
                acts={columnActs}
              />
            ))}
          </div>
          {props.newColumn}
        </div>
        <ContextMenu entries={menu.entries}>
          {/* Keys are heard on the way up from the cells. */}
          {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
          <div
            role="rowgroup"
            tabIndex={-1}
            onKeyDown={press}
            onContextMenu={(event) => menu.openOn(event.target)}
            style={style}
            className="outline-none"
          >
            {lines.map((line, index) => {
              if ('place' in line) {
                const row = rows.rowAt(line.place)
                return row ? (
                  <TableRow
                    key={row.id}
                    row={row}
                    columns={properties}
                    isOpen={row.id === openId}
                    {...{ tracks, writing, colleagues, onOpen, onWrite, onCreate }}
                  />
                ) : (
                  <div key={`waiting ${first + index}`} className="flex h-9 items-center border-b px-3">
                    <span className="h-2.5 w-40 rounded-full bg-muted" />
                  </div>
                )
              }
              const { group, isFolded } = line
              const key = groupKey(group.value)
              return (
                grouping && (
                  <GroupHeaderRow
                    key={key}
                    {...group}
                    {...{ isFolded, writing }}
                    property={grouping}
                    columnSpan={visible.length}
                    onToggle={() => toggle(key)}
                  />
                )
              )
            })}
          </div>
        </ContextMenu>
        {onNewRow && (
          <div className="sticky start-0 w-max py-1">
            <Button size="sm" variant="ghost" icon={Plus} onClick={() => onNewRow()}>
              {t('database.new', 'New')}
            </Button>
          </div>
        )}
      </div>
    </div>
  )
}
