import { type FocusEvent, useEffect, useMemo, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { useToday } from '~/shared/ui/useToday'
import { justMade } from './addDatabase'
import { DatabaseBoard } from './board/DatabaseBoard'
import type { Writing } from './cells/cellText'
import { columnsOf, needsValue, operatorsOf } from './columns'
import { cellsFor, type Property, type Row } from './databases'
import type { Database } from './databasesData'
import { DatabaseTitle } from './DatabaseTitle'
import { NewColumnMenu } from './NewColumnMenu'
import { PhoneRows } from './PhoneRows'
import { QuestionBar } from './QuestionBar'
import { RowSheet } from './RowSheet'
import type { Colleagues } from './table/CellMark'
import { DatabaseTable } from './table/DatabaseTable'
import { useDatabaseActs } from './useDatabaseActs'
import { type DatabaseStep, useDatabaseChanges } from './useDatabaseChanges'
import { useNewCell } from './useNewCell'
import { useOpenRow } from './useOpenRow'
import { useRows } from './useRows'
import { useShownView } from './useShownView'
import { ViewBar } from './ViewBar'

type Props = {
  database: Database
  isEditable: boolean
  colleagues: Colleagues
  onStep: (step: DatabaseStep) => void
}

/** Whether somebody writes in a cell now. */
const isInCell = (target: EventTarget) =>
  target instanceof HTMLInputElement && target.type !== 'checkbox' && target.closest('[data-row]') !== null

export function OpenedDatabase({ database, isEditable, colleagues, onStep }: Props) {
  const { t, i18n } = useTranslation('kb')
  const { properties } = database
  const { view, question, effective, isChanged, ask, forget, show, openId, open, addressOf } = useShownView(database)
  const perform = useDatabaseChanges(database, onStep)
  const acts = useDatabaseActs(database, view, perform)
  const [isWriting, setWriting] = useState(false)
  const rows = useRows(database, effective, isWriting)
  const isMobile = useIsMobile()
  const currency = useWorkspaceCurrency()
  const today = useToday()
  const writing = useMemo((): Writing => ({ locale: i18n.language, today, currency }), [i18n.language, today, currency])
  /** Readers pull columns for themselves. */
  const [widths, setWidths] = useState<Record<string, number | undefined>>({})
  const columns = useMemo(
    () =>
      (view ? columnsOf(properties, view) : []).map((column) => ({
        ...column,
        width: widths[column.property.id] ?? column.width,
      })),
    [properties, view, widths],
  )
  const [openFilter, setOpenFilter] = useState<number>()
  const [isNew] = useState(() => justMade.has(database.id))
  useEffect(() => void justMade.delete(database.id), [database.id])
  const box = useRef<HTMLDivElement>(null)
  const goToNew = useNewCell(box)
  const { openRow, onOpen } = useOpenRow(database, openId, open)
  if (!view) return null

  const label = database.title || t('database.database', 'Database')
  const all = columns.map(({ property }) => property)
  const remove = (row: Row) => {
    if (row.id === openId) open(undefined)
    acts.onDelete(row)
  }
  const newRow = (propertyId?: string) => {
    const id = acts.onNewRow(cellsFor(effective.filters, all))
    if (effective.search) ask({ search: '' })
    if (isMobile || view.kind === 'board') open(id)
    else goToNew(id, propertyId ?? all[0]?.id ?? '')
  }
  const onFilter = (property: Property) => {
    const operator = operatorsOf(property)[0] ?? 'is_not_empty'
    ask({ filters: [...question.filters, { property_id: property.id, operator }] })
    if (needsValue(operator)) setOpenFilter(question.filters.length)
  }
  const sortBy = (property_id: string) => {
    const now = question.sorts.find((sort) => sort.property_id === property_id)
    // Up, down, and not at all.
    if (now?.direction === 'desc') ask({ sorts: [] })
    else ask({ sorts: [{ property_id, direction: now ? 'desc' : 'asc' }] })
  }
  const grouping = all.find(
    ({ id, field_type }) => id === question.group_by && ['status', 'select'].includes(field_type),
  )
  const writes = isEditable ? { onWrite: acts.onWrite, onCreate: acts.onCreate } : {}
  const shared = { label, columns, writing, openId, onOpen, ...writes, onDelete: isEditable ? remove : undefined }
  const follow = (event: FocusEvent) => setWriting(event.type === 'focus' && isInCell(event.target))
  return (
    <div ref={box} onFocus={follow} onBlur={follow}>
      <DatabaseTitle
        title={database.title}
        isNew={isNew}
        onWrite={isEditable ? acts.onTitle : undefined}
        onLeave={() => box.current?.querySelector<HTMLElement>('[data-cell]')?.focus()}
      />
      <ViewBar
        label={label}
        views={database.views}
        {...{ view, columns, question }}
        onView={show}
        onAsk={ask}
        onFilter={onFilter}
        acts={isEditable ? { ...acts, onNewRow: newRow, onNewView: (kind) => acts.onNewView(kind, show) } : undefined}
      />
      <QuestionBar
        {...{ question, writing, isChanged }}
        properties={all}
        shown={rows.count ?? 0}
        all={database.rows?.length}
        onAsk={ask}
        {...{ onFilter, openFilter }}
        onOpenFilter={setOpenFilter}
        onReset={forget}
        onSave={
          isEditable
            ? () => {
                acts.onSaveView(effective)
                forget()
              }
            : undefined
        }
      />
      {view.kind === 'board' && grouping ? (
        <DatabaseBoard
          {...shared}
          database={database}
          question={effective}
          grouping={grouping}
          addressOf={({ id }) => addressOf(id)}
        />
      ) : isMobile ? (
        <PhoneRows
          {...{ label, rows, writing, onOpen }}
          properties={columns.flatMap(({ property, isHidden }) => (isHidden ? [] : [property]))}
          grouping={all.find(({ id }) => id === question.group_by)}
        />
      ) : (
        <DatabaseTable
          {...shared}
          question={question}
          rows={rows}
          colleagues={colleagues}
          onSort={sortBy}
          onWidth={isEditable ? acts.onWidth : (id, width) => setWidths((before) => ({ ...before, [id]: width }))}
          columnActs={isEditable ? acts.columnActs : undefined}
          onNewRow={isEditable ? newRow : undefined}
          newColumn={isEditable && <NewColumnMenu onNewColumn={acts.onNewColumn} />}
        />
      )}
      {rows.count === 0 && view.kind === 'table' && (
        <p className="py-3 text-sm text-muted-foreground">
          {effective.filters.length > 0 || effective.search
            ? t('database.nothingFits', 'No rows match')
            : t('database.noRows', 'No rows yet')}
        </p>
      )}
      {view.kind === 'board' && !grouping && (
        <p className="py-3 text-sm text-muted-foreground">
          {t('database.needsGroup', 'Group the rows by a status or a choice to see them as a board')}
        </p>
      )}
      {openRow && (
        <RowSheet
          row={openRow}
          properties={all}
          writing={writing}
          {...writes}
          onDelete={isEditable ? remove : undefined}
          onClose={() => open(undefined)}
        />
      )}
      {acts.dialog}
    </div>
  )
}
