import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import type { CardData } from './snippets'

/** Lets each row of a card lead to the page of its record. */
export function useLinkedRows(kind: string) {
  const addressOf = useRecordAddress()
  return <Row extends { id: string }>({ count, rows }: CardData<Row>) => ({
    count,
    rows: rows.map((row) => ({ ...row, href: addressOf(kind, row.id) })),
  })
}
