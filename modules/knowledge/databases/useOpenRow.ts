import { useQuery } from '@tanstack/react-query'
import { useCallback, useEffect, useRef } from 'react'
import type { Row } from './databases'
import { type Database, rowQuery } from './databasesData'

/** The row beside the page, which the address names. Of a long database it is read by itself. */
export function useOpenRow(
  { id, rows }: Database,
  openId: string | undefined,
  open: (rowId: string | undefined) => void,
) {
  const { data } = useQuery({ ...rowQuery(id, openId ?? ''), enabled: rows === null && openId !== undefined })
  const latest = useRef(open)
  useEffect(() => void (latest.current = open), [open])
  return {
    openRow: (rows ?? data?.rows)?.find((row) => row.id === openId),
    /** It stays the same with each new address, or all rows would be drawn anew. */
    onOpen: useCallback((row: Row) => latest.current(row.id), []),
  }
}
