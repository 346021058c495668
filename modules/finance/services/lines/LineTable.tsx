import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { useIsMobile } from '~/shared/ui/useMatchMedia'

type Props = {
  label: string
  /** The first column holds words, the others numbers. */
  heads: string[]
  rows: { id: string; cells: ReactNode[] }[]
  /** The last one is what it comes to. */
  sums?: [label: string, amount: ReactNode][]
}

/** Where there is no room for columns: what a line is about and comes to, and below it the rest with its names. */
function LineList({ label, heads, rows, sums = [] }: Props) {
  const last = heads.length - 1
  return (
    <div className="tnum text-sm">
      <ul aria-label={label}>
        {rows.map(({ id, cells }) => (
          <li key={id} className="border-b py-2.5">
            <div className="flex gap-3">
              <span className="min-w-0 flex-1">{cells[0]}</span>
              <span>{cells[last]}</span>
            </div>
            <dl className="mt-1 flex flex-wrap gap-x-4 gap-y-1 text-xs text-muted-foreground">
              {heads.slice(1, last).map((head, index) => (
                <div key={head} className="flex items-center gap-1">
                  <dt>{head}</dt>
                  <dd className="text-foreground">{cells[index + 1]}</dd>
                </div>
              ))}
            </dl>
          </li>
        ))}
      </ul>
      <dl className="py-1">
        {sums.map(([name, amount], index) => (
          <div
            key={name}
            className={classes(
              'flex justify-between py-1',
              index === sums.length - 1 ? 'font-semibold' : 'text-muted-foreground',
            )}
          >
            <dt>{name}</dt>
            <dd>{amount}</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}

/** The lines of a paper, to read. */
export function LineTable({ rows: given, ...table }: Props) {
  const { i18n } = useTranslation()
  const isPhone = useIsMobile()
  const write = (cell: ReactNode) =>
    typeof cell === 'number' ? cell.toLocaleString(i18n.language, { maximumFractionDigits: 4 }) : cell
  const rows = given.map(({ id, cells }) => ({ id, cells: cells.map(write) }))
  if (isPhone) return <LineList {...table} rows={rows} />
  const { label, heads, sums = [] } = table
  return (
    <div className="overflow-x-auto">
      <table aria-label={label} className="tnum w-full text-sm">
        <thead>
          <tr className="border-b text-xs text-muted-foreground">
            {heads.map((head, index) => (
              <th
                key={head}
                scope="col"
                className={classes(
                  'h-8 px-2 font-medium first:ps-0 last:pe-0',
                  index === 0 ? 'text-start' : 'text-end',
                )}
              >
                {head}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map(({ id, cells }) => (
            <tr key={id} className="border-b">
              {cells.map((cell, index) => (
                <td
                  // oxlint-disable-next-line react/no-array-index-key -- columns stay where they are
                  key={index}
                  className={classes('px-2 py-2 first:ps-0 last:pe-0', index > 0 && 'text-end whitespace-nowrap')}
                >
                  {cell}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
        <tfoot>
          {sums.map(([name, amount], index) => (
            <tr key={name} className={index === sums.length - 1 ? 'font-semibold' : 'text-muted-foreground'}>
              <th
                scope="row"
                colSpan={heads.length - 1}
                className={classes('px-2 py-1 text-end', index < sums.length - 1 && 'font-normal')}
              >
                {name}
              </th>
              <td className="py-1 ps-2 text-end whitespace-nowrap">{amount}</td>
            </tr>
          ))}
        </tfoot>
      </table>
    </div>
  )
}
