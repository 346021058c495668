import { keepPreviousData, useQueries, useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { arrangeRows, type Group, type Question, type Row } from './databases'
import { type Database, rowsAtOnce, rowsQuery } from './databasesData'

/** Rows by their place in the order of a view. Those of a long database are there once they have been in view. */
export type ShownRows = {
  /** Undefined until a long database has told it. */
  count: number | undefined
  groups?: Group[]
  rowAt: (place: number) => Row | undefined
  /** Which places are in view. */
  look: (first: number, end: number) => void
}

/** A long database is asked for what is in view; of others all rows are here, and are arranged here. */
export function useRows({ id, rows, properties }: Database, question: Question, isWriting: boolean): ShownRows {
  const arranged = useMemo(() => rows && arrangeRows(rows, question, properties), [rows, question, properties])
  // A row in which somebody writes stays where it is, whatever colleagues do.
  const [resting, rest] = useState(arranged)
  if (!isWriting && resting !== arranged) rest(arranged)
  const shown = useMemo(() => {
    if (!isWriting || !rows || !resting) return arranged
    const now = new Map(rows.map((row) => [row.id, row]))
    return { ...resting, rows: resting.rows.map((row) => now.get(row.id) ?? row) }
  }, [isWriting, rows, arranged, resting])

  const [parts, setParts] = useState([0])
  const isLong = rows === null
  const first = useQuery({ ...rowsQuery(id, question, 0), enabled: isLong, placeholderData: keepPreviousData })
  const others = useQueries({
    queries: isLong ? parts.filter((part) => part > 0).map((part) => rowsQuery(id, question, part * rowsAtOnce)) : [],
  })
  if (shown)
    return {
      count: shown.rows.length,
      groups: shown.groups,
      rowAt: (place) => shown.rows[place],
      look: () => undefined,
    }
  const read = new Map(parts.filter((part) => part > 0).map((part, index) => [part, others[index]?.data?.rows]))
  read.set(0, first.data?.rows)
  return {
    count: first.data?.count,
    groups: first.data?.groups,
    rowAt: (place) => read.get(Math.floor(place / rowsAtOnce))?.[place % rowsAtOnce],
    look: (from, end) => {
      const start = Math.floor(from / rowsAtOnce)
      const next = Array.from({ length: Math.ceil(end / rowsAtOnce) - start }, (_, index) => start + index)
      setParts((before) => (before.join() === next.join() ? before : next))
    },
  }
}
