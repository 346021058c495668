import type { ReactNode } from 'react'

type Column = { label: string; isEnd?: boolean }
type Row = { id: string; cells: ReactNode[] }

/** A statement: rows of 32 pixels, and a total below a double rule. */
export function ReportTable({ columns, rows, total }: { columns: Column[]; rows: Row[]; total: ReactNode[] }) {
  const look = (index: number) => {
    const edge = index === 0 ? 'ps-4 md:ps-6' : index === columns.length - 1 ? 'pe-4 md:pe-6' : ''
    return `px-3 ${edge} ${columns[index]?.isEnd ? 'tnum w-36 text-end' : 'text-start'}`
  }
  return (
    <div className="overflow-x-auto">
      <table className="w-full text-sm whitespace-nowrap">
        <thead className="sticky top-0 bg-card">
          <tr className="h-9 border-y text-xs text-muted-foreground">
            {columns.map(({ label }, index) => (
              <th key={label} scope="col" className={`font-medium ${look(index)}`}>
                {label}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map(({ id, cells }) => (
            <tr key={id} className="h-8 border-b border-border/70 hover:bg-hover">
              {cells.map((cell, index) => (
                <td key={columns[index]?.label} className={look(index)}>
                  {cell}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
        <tfoot>
          <tr className="h-9 border-t border-b-3 border-double border-foreground font-semibold">
            {total.map((cell, index) => (
              <td key={columns[index]?.label} className={look(index)}>
                {cell}
              </td>
            ))}
          </tr>
        </tfoot>
      </table>
    </div>
  )
}
