import { useCallback, useEffect, useRef, useState } from 'react'
import type { Row } from './databases'
import type { Database } from './databasesData'

/** The row beside the page, which the address names. */
export function useOpenRow({ rows }: Database, openId: string | undefined, open: (rowId: string | undefined) => void) {
  /** Of a long database only what was in view is here. */
  const [opened, setOpened] = useState<Row>()
  const latest = useRef(open)
  useEffect(() => void (latest.current = open), [open])
  /** It stays the same with each new address, or all rows would be drawn anew. */
  const onOpen = useCallback((row: Row) => {
    setOpened(row)
    latest.current(row.id)
  }, [])
  const known = rows?.find(({ id }) => id === openId) ?? (opened?.id === openId ? opened : undefined)
  return { openRow: openId ? known : undefined, onOpen }
}
