import { BetweenHorizontalStart, BetweenVerticalStart, Columns3, Rows3 } from 'lucide-react'
import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copiedCells, type Side } from './lines'
import { IconButton } from '~/shared/ui/IconButton'

type Props = {
  label: string
  rows: string[][]
  disabled?: boolean
  onWrite: (text: string, row: number, column: number) => void
  /** Several cells at once, from one on. */
  onPaste: (texts: string[][], place: { row: number; column: number }) => void
  /** What was typed so far is one step. */
  onCommit: () => void
  onAdd: (side: Side, at: number) => void
  onRemove: (side: Side, at: number) => void
  /** How many rows and columns have to stay. */
  least: number
  /** A cell that something else asks to be written in, and what to do once it is. */
  asked?: { row: number; column: number }
  onAsked?: () => void
}

const ways: Record<string, [rows: number, columns: number]> = { Enter: [1, 0], ArrowDown: [1, 0], ArrowUp: [-1, 0] }

/** The cells of a table or the numbers of a chart, to be typed one after the other. */
export function CellGrid(props: Props) {
  const { label, rows, disabled, onWrite, onPaste, onCommit, onAdd, onRemove, least, asked, onAsked } = props
  const { t } = useTranslation('editor')
  const grid = useRef<HTMLTableElement>(null)
  /** The cell that was written in last: rows and columns come and go beside it. */
  const [place, setPlace] = useState({ row: rows.length - 1, column: (rows[0]?.length ?? 1) - 1 })
  const row = Math.min(place.row, rows.length - 1)
  const column = Math.min(place.column, (rows[0]?.length ?? 1) - 1)
  const write = (atRow: number, atColumn: number) => {
    const field = grid.current?.rows[atRow]?.cells[atColumn]?.querySelector('textarea')
    field?.focus()
    field?.select()
  }
  const answer = useEffectEvent((asked: Props['asked']) => {
    if (!asked) return
    write(Math.min(asked.row, rows.length - 1), Math.min(asked.column, (rows[0]?.length ?? 1) - 1))
    onAsked?.()
  })
  useEffect(() => answer(asked), [asked])
  const press = (event: KeyboardEvent, atRow: number, atColumn: number) => {
    const [down, across] = ways[event.key] ?? []
    if (down === undefined || across === undefined) return
    event.preventDefault()
    write(atRow + down, atColumn + across)
  }
  const counts = { row: rows.length, column: rows[0]?.length ?? 0 }
  return (
    <div className="grid gap-1">
      <div className="max-h-60 overflow-auto rounded-sm border">
        <table ref={grid} aria-label={label} className="w-full border-collapse text-sm">
          <tbody>
            {rows.map((cells, atRow) => (
              <tr key={atRow} className="border-b last:border-0">
                {cells.map((text, atColumn) => (
                  <td key={atColumn} className="border-e p-0 last:border-0">
                    <textarea
                      rows={1}
                      aria-label={t('cells.cell', 'Row {{row}}, column {{column}}', {
                        row: atRow + 1,
                        column: atColumn + 1,
                      })}
                      value={text}
                      disabled={disabled}
                      onFocus={() => setPlace({ row: atRow, column: atColumn })}
                      onChange={(event) => onWrite(event.target.value, atRow, atColumn)}
                      onPaste={(event) => {
                        const texts = copiedCells(event.clipboardData.getData('text/plain'))
                        if (!texts) return
                        event.preventDefault()
                        onPaste(texts, { row: atRow, column: atColumn })
                      }}
                      onBlur={onCommit}
                      onKeyDown={(event) => press(event, atRow, atColumn)}
                      className="ring-inset-focus block h-7 w-full min-w-14 resize-none overflow-hidden bg-transparent px-1.5 py-1 whitespace-pre pointer-coarse:h-10 pointer-coarse:py-2.5"
                    />
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      {!disabled && (
        <div className="flex gap-0.5">
          <IconButton
            size="sm"
            icon={BetweenVerticalStart}
            label={t('cells.addRow', 'Add row')}
            onClick={() => onAdd('row', row + 1)}
          />
          <IconButton
            size="sm"
            icon={BetweenHorizontalStart}
            label={t('cells.addColumn', 'Add column')}
            onClick={() => onAdd('column', column + 1)}
          />
          <IconButton
            size="sm"
            icon={Rows3}
            label={t('cells.removeRow', 'Remove row {{number}}', { number: row + 1 })}
            disabled={counts.row <= least}
            onClick={() => onRemove('row', row)}
          />
          <IconButton
            size="sm"
            icon={Columns3}
            label={t('cells.removeColumn', 'Remove column {{number}}', { number: column + 1 })}
            disabled={counts.column <= least}
            onClick={() => onRemove('column', column)}
          />
        </div>
      )}
    </div>
  )
}
