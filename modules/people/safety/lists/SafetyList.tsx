import type { UseQueryResult } from '@tanstack/react-query'
import { Plus, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'

type Props<Row> = {
  label: string
  query: UseQueryResult<Row[]>
  empty: { icon: LucideIcon; title: string; text: string }
  add?: { label: string; onClick: () => void }
  /** A second button beside the one that adds. */
  other?: ReactNode
  children: (row: Row) => ReactNode
}

/** A list of site safety with the way to add to it. */
export function SafetyList<Row extends { id: string }>({ label, query, empty, add, other, children }: Props<Row>) {
  const button = add && (
    <Button variant="primary" icon={Plus} onClick={add.onClick}>
      {add.label}
    </Button>
  )
  return (
    <QueryView
      query={query}
      empty={
        <EmptyState
          {...empty}
          actions={
            <>
              {other}
              {button}
            </>
          }
        />
      }
    >
      {(rows) => (
        <>
          {(other || button) && (
            <div className="flex justify-end gap-2 border-b px-4 py-2 md:px-6">
              {other}
              {button}
            </div>
          )}
          <ul aria-label={label} className="divide-y border-b">
            {rows.map((row) => (
              <li
                key={row.id}
                className="relative flex items-center gap-4 py-3 ps-4 pe-3 text-sm hover:bg-hover md:ps-6 md:pe-5"
              >
                {children(row)}
              </li>
            ))}
          </ul>
        </>
      )}
    </QueryView>
  )
}

type TextProps = { title: string; text?: ReactNode; onOpen?: () => void }

/** What a row is called, and a line of what else there is to say. A click anywhere on the row opens it. */
export const RowText = ({ title, text, onOpen }: TextProps) => (
  <div className="min-w-0 flex-1">
    {onOpen ? (
      <button
        type="button"
        onClick={onOpen}
        className="ring-inset-focus block max-w-full truncate text-start font-medium after:absolute after:inset-0"
      >
        {title}
      </button>
    ) : (
      <p className="truncate font-medium">{title}</p>
    )}
    {text && <p className="mt-0.5 truncate text-xs text-muted-foreground">{text}</p>}
  </div>
)
