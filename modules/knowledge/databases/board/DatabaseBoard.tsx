import { useQueries } from '@tanstack/react-query'
import { PanelRight, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Board } from '~/shared/ui/Board'
import type { Writing } from '~/modules/knowledge/databases/cells/cellText'
import type { ShownColumn } from '~/modules/knowledge/databases/columns'
import {
  arrangeRows,
  type Cell,
  type Filter,
  optionsOf,
  type Property,
  type Question,
  type Row,
  titleOf,
} from '~/modules/knowledge/databases/databases'
import { type Database, rowsAtOnce, rowsQuery } from '~/modules/knowledge/databases/databasesData'
import { BoardCard } from './BoardCard'

type Props = {
  label: string
  database: Database
  columns: ShownColumn[]
  question: Question
  /** A column of choices, each of which is a column of the board. */
  grouping: Property
  writing: Writing
  openId: string | undefined
  addressOf: (row: Row) => string
  onOpen: (row: Row) => void
  /** These are absent for those who may only read. */
  onWrite?: (row: Row, property: Property, value: Cell | null) => void
  onDelete?: (row: Row) => void
}

const none = 'none'

/** The rows as cards, by their state. */
export function DatabaseBoard(props: Props) {
  const { label, database, columns, question, grouping, writing, openId, addressOf, onOpen, onWrite, onDelete } = props
  const { t } = useTranslation('kb')
  const places = [
    ...optionsOf(grouping).map(({ id, name, color }) => ({
      id,
      name,
      mark: <span style={{ backgroundColor: color }} className="size-2 shrink-0 rounded-full" />,
    })),
    { id: none, name: t('database.none', 'No {{column}}', { column: grouping.name }), mark: undefined },
  ]
  const questions = places.map(({ id }): Question => {
    const filter: Filter =
      id === none
        ? { property_id: grouping.id, operator: 'is_empty' }
        : { property_id: grouping.id, operator: 'equals', value: id }
    return { ...question, group_by: null, filters: [...question.filters, filter] }
  })
  const { rows, properties } = database
  // A long database is asked for the first cards of each column, and for further ones as somebody comes to them.
  const [partsOf, setPartsOf] = useState<Record<string, number | undefined>>({})
  const wanted = rows
    ? []
    : places.flatMap(({ id }, index) => Array.from({ length: partsOf[id] ?? 1 }, (_, part) => ({ id, index, part })))
  const parts = useQueries({
    queries: wanted.map(({ index, part }) => ({
      ...rowsQuery(database.id, questions[index] ?? question, part * rowsAtOnce),
      meta: { columnsOf: grouping.id },
    })),
  })
  const known = rows ?? [...new Map(parts.flatMap(({ data }) => data?.rows ?? []).map((row) => [row.id, row])).values()]
  const filled = places.map((place, index) => {
    const cards = arrangeRows(known, questions[index] ?? question, properties).rows
    if (rows) return { ...place, cards, count: cards.length }
    const own = parts.filter((_, at) => wanted[at]?.id === place.id)
    const count = own[0]?.data?.count
    const hasMore = own.every(({ data }) => data) && own.length * rowsAtOnce < (count ?? 0)
    const onMore = () => setPartsOf((before) => ({ ...before, [place.id]: own.length + 1 }))
    return { ...place, cards, count, onMore: hasMore ? onMore : undefined }
  })
  const shown = columns.filter(({ isHidden, property }) => !isHidden && property.id !== grouping.id)
  const [title, ...previews] = shown.map(({ property }) => property)
  const nameOf = (row: Row) => titleOf(row, title) || t('boardView.untitled', 'Untitled')
  return (
    <div className="-mx-4 flex h-[min(40rem,75dvh)] flex-col md:-mx-6">
      <Board
        label={label}
        // What has no state yet comes first: at the end nobody would see it.
        columns={filled
          .filter(({ id, cards }) => id !== none || cards.length > 0)
          .toSorted((one, other) => Number(other.id === none) - Number(one.id === none))}
        nameOf={nameOf}
        hrefOf={addressOf}
        openId={openId}
        draw={(row) => <BoardCard row={row} titleProperty={title} previewProperties={previews} writing={writing} />}
        placeOf={(row, column) => {
          const at = column.cards.findIndex(({ id }) => id === row.id)
          return at === -1 ? column.cards.length : at
        }}
        onMove={onWrite && ((row, id) => onWrite(row, grouping, id === none ? null : id))}
        menuOf={(row) => [
          { label: t('boardView.open', 'Open'), icon: PanelRight, onSelect: () => onOpen(row) },
          onDelete && {
            label: t('boardView.delete', 'Delete'),
            icon: Trash2,
            danger: true,
            onSelect: () => onDelete(row),
          },
        ]}
      />
    </div>
  )
}
