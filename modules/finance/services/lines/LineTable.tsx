import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { classes } from '~/shared/ui/classes'

type Props = {
  label: string
  /** The first column holds words, the others numbers. */
  heads: string[]
  rows: { id: string; cells: ReactNode[] }[]
  /** The last one is what it comes to. */
  sums?: [label: string, amount: ReactNode][]
}

/** The lines of a paper, to read. */
export function LineTable({ label, heads, rows, sums = [] }: Props) {
  const { i18n } = useTranslation()
  const write = (cell: ReactNode) =>
    typeof cell === 'number' ? cell.toLocaleString(i18n.language, { maximumFractionDigits: 4 }) : cell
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
                  {write(cell)}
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
