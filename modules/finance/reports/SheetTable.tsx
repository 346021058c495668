import { colon } from '~/packages/core/languages/colon'
import type { RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { AccountLabel } from '~/modules/finance/services/AccountLabel'
import { classes } from '~/shared/ui/classes'
import { TextLink } from '~/shared/ui/TextLink'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { writeCell, type Sheet, type SheetRow } from '~/packages/core/reports/sheet'

const looks = {
  row: 'border-b border-border/70 group-hover:bg-hover',
  title: 'border-b font-semibold',
  sum: 'border-t border-b border-t-foreground font-semibold',
  last: 'border-t border-b-3 border-double border-foreground font-semibold',
}
const height = 32

type Props = { label: string; sheet: Sheet; scroller: RefObject<HTMLElement | null> }

/** A statement: names at the start, which stay while it scrolls sideways, and rows of 32 pixels. */
export function SheetTable({ label, sheet: { currency, columns, rows }, scroller }: Props) {
  const { first, end, style } = useRowsInView({ scroller, count: rows.length, rowHeight: height, above: 36 })
  return (
    <table aria-label={label} className="w-full border-separate border-spacing-0 text-sm whitespace-nowrap">
      <thead>
        <tr className="h-9 text-xs text-muted-foreground">
          {columns.map(({ label: head, isText }, index) => (
            <th
              key={head}
              scope="col"
              className={classes(
                'sticky top-0 border-y bg-card px-3 font-medium last:pe-4 md:last:pe-6',
                index === 0 ? 'start-0 z-2 ps-4 text-start md:ps-6' : isText ? 'z-1 text-start' : 'z-1 w-36 text-end',
              )}
            >
              {head}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {style && first > 0 && <tr aria-hidden style={{ height: first * height }} />}
        {rows.slice(first, end).map((row) => (
          <Row
            key={row.id}
            row={row}
            isLast={row === rows.at(-1)}
            isLong={end - first < rows.length}
            currency={currency}
            columns={columns}
          />
        ))}
        {style && end < rows.length && <tr aria-hidden style={{ height: (rows.length - end) * height }} />}
      </tbody>
    </table>
  )
}

type RowProps = Pick<Sheet, 'currency' | 'columns'> & { row: SheetRow; isLast: boolean; isLong: boolean }

function Row({ row, isLast, isLong, currency, columns }: RowProps) {
  const { i18n } = useTranslation()
  const { kind = 'row', code, name, cells, href } = row
  const look = looks[kind === 'result' ? (isLast ? 'last' : 'sum') : kind]
  const linked = cells.findIndex((cell) => typeof cell === 'number')
  const label = code ? <AccountLabel account={{ code, name }} /> : name
  return (
    <tr className="group h-8 [--touch-height:2rem]">
      <th
        scope="row"
        title={name}
        className={classes(
          look,
          'sticky start-0 z-1 bg-card ps-4 pe-3 text-start md:ps-6',
          // The rows of long ones have to keep their height.
          isLong ? 'max-sm:max-w-44 max-sm:truncate' : 'max-sm:min-w-36 max-sm:py-1 max-sm:whitespace-normal',
          kind === 'row' && 'font-normal',
        )}
      >
        {href && linked === -1 ? (
          <TextLink isPlain to={href}>
            {label}
          </TextLink>
        ) : (
          label
        )}
      </th>
      {columns.slice(1).map((column, index) => {
        const written = writeCell(cells[index], currency, i18n.language, column.isChange)
        return (
          <td
            key={column.label}
            className={classes(look, 'tnum px-3 last:pe-4 md:last:pe-6', column.isText ? 'text-start' : 'text-end')}
          >
            {href && index === linked ? (
              <Link
                to={href}
                aria-label={`${name}${colon()}${written}`}
                className="touch-target relative -mx-1.5 rounded-sm px-1.5 py-0.5 hover:bg-blue-soft hover:text-blue-text"
              >
                {written}
              </Link>
            ) : (
              written
            )}
          </td>
        )
      })}
    </tr>
  )
}
