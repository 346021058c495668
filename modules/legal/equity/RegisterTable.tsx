import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'

type RegisterColumn<Row> = {
  id: string
  label: string
  cell: (row: Row, index: number) => ReactNode
  isEnd?: boolean
  /** Stays on phones, beside the first one. */
  stays?: boolean
}

type Props<Row> = {
  title: string
  add?: { label: string; onClick: () => void }
  rows: Row[]
  columns: RegisterColumn<Row>[]
  nameOf: (row: Row) => string
  onOpen: (row: Row) => void
  menuOf?: (row: Row) => MenuEntry[]
  isMarked?: (row: Row, index: number) => boolean
  /** One line in place of the table. */
  empty: string
  note?: ReactNode
}

/** A few records of one kind, among others on a page. The first column opens them. */
export function RegisterTable<Row extends { id: string }>(props: Props<Row>) {
  const { title, add, rows, columns, nameOf, onOpen, menuOf, isMarked, empty, note } = props
  const side = (isEnd?: boolean) => (isEnd ? 'text-end' : 'text-start')
  const hides = ({ stays }: RegisterColumn<Row>, index: number) => index > 0 && !stays && 'max-md:hidden'
  return (
    <section aria-label={title}>
      <div className="flex min-h-8 items-center gap-2">
        <h2 className="heading text-lg">{title}</h2>
        <CountBadge count={rows.length} />
        <span className="flex-1" />
        {add && (
          <Button size="sm" icon={Plus} onClick={add.onClick}>
            {add.label}
          </Button>
        )}
      </div>
      {note}
      {rows.length === 0 ? (
        <p className="mt-1 text-sm text-muted-foreground">{empty}</p>
      ) : (
        <table className="mt-1 w-full text-sm">
          <thead>
            <tr className="border-b">
              {columns.map((column, index) => (
                <th
                  key={column.id}
                  className={classes(
                    'py-2 ps-4 text-xs font-medium text-muted-foreground first:ps-0',
                    side(column.isEnd),
                    hides(column, index),
                  )}
                >
                  {column.label}
                </th>
              ))}
              {menuOf && <th aria-hidden className="w-9" />}
            </tr>
          </thead>
          <tbody>
            {rows.map((row, place) => (
              <tr key={row.id} className={classes('border-b', isMarked?.(row, place) && 'bg-primary-soft')}>
                {columns.map((column, index) => (
                  <td
                    key={column.id}
                    className={classes(
                      'h-10 py-1.5 ps-4 first:ps-0',
                      side(column.isEnd),
                      column.isEnd && 'tnum whitespace-nowrap',
                      hides(column, index),
                    )}
                  >
                    {index === 0 ? (
                      <button
                        type="button"
                        onClick={() => onOpen(row)}
                        className="touch-target relative ring-inset-focus rounded-xs text-start font-medium [--touch-height:2.5rem] hover:underline"
                      >
                        {column.cell(row, place)}
                      </button>
                    ) : (
                      column.cell(row, place)
                    )}
                  </td>
                ))}
                {menuOf && (
                  <td className="text-end">
                    <MoreMenu name={nameOf(row)} entries={menuOf(row)} />
                  </td>
                )}
              </tr>
            ))}
          </tbody>
        </table>
      )}
    </section>
  )
}
