import { Columns3, Rows3, Trash2 } from 'lucide-react'
import { type KeyboardEvent, useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Button } from '~/shared/ui/Button'
import { keepFocus } from '~/shared/writing/keepFocus'
import type { Block } from '~/modules/knowledge/wiki/page/blocks'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'

type CellProps = { text: string; isEditable: boolean; label: string; onWrite: (text: string) => void }

function Cell({ text, isEditable, label, onWrite }: CellProps) {
  const field = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (field.current && field.current.innerText.replace(/\n$/, '') !== text) field.current.textContent = text
  }, [text])
  return (
    <div
      ref={field}
      {...(isEditable && {
        contentEditable: 'plaintext-only' as const,
        suppressContentEditableWarning: true,
        role: 'textbox',
        tabIndex: 0,
        'aria-label': label,
        onInput: (event) => onWrite(event.currentTarget.innerText.replace(/\n$/, '')),
      })}
      className="min-h-9 px-3 py-2 [text-align:-webkit-match-parent] [text-align:match-parent] wrap-anywhere whitespace-pre-wrap outline-none [unicode-bidi:plaintext] focus:bg-primary-soft"
    />
  )
}

/** Numbers stand below each other. */
const isNumber = (cell: string) => /^[\s\d.,\-–%€$£]+([a-z]{1,3})?$/i.test(cell) && /\d/.test(cell)

type Props = { page: OpenPage; block: Block; isEditable: boolean }

/** A table whose cells are written in their place. It scrolls sideways where it is wider than the page. */
export function TableBlock({ page, block, isEditable }: Props) {
  const { t } = useTranslation('kb')
  const table = useRef<HTMLTableElement>(null)
  const { headers = [], rows = [] } = block.content
  const store = (next: { headers?: string[]; rows?: string[][] }, isWriting = false) =>
    page.saveBlockContent(block.id, { ...block.content, headers, rows, ...next }, isWriting ? 'Writing' : 'Table')
  const isRight = headers.map(
    (_, x) => rows.length > 0 && rows.every((row) => !row[x] || isNumber(row[x])) && rows.some((row) => row[x]),
  )
  /** The cell in which somebody writes; the last one else. */
  const place = () => {
    const cells = [...(table.current?.querySelectorAll('th, td') ?? [])]
    const at = cells.findIndex((cell) => cell.contains(document.activeElement))
    const width = Math.max(1, headers.length)
    return at === -1 ? { x: width - 1, y: rows.length - 1 } : { x: at % width, y: Math.floor(at / width) - 1 }
  }
  const addRow = (y: number) =>
    store({
      rows: rows.toSpliced(
        y + 1,
        0,
        headers.map(() => ''),
      ),
    })
  const goOn = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' && event.key !== 'Enter') return
    if (event.key === 'Enter' && event.shiftKey) return
    const fields = [...(table.current?.querySelectorAll<HTMLElement>('[contenteditable]') ?? [])]
    const step = event.key === 'Enter' ? headers.length : event.shiftKey ? -1 : 1
    const next = fields.findIndex((field) => field === document.activeElement) + step
    event.preventDefault()
    event.stopPropagation()
    if (next >= fields.length) addRow(rows.length - 1)
    requestAnimationFrame(() =>
      table.current?.querySelectorAll<HTMLElement>('[contenteditable]')[Math.max(0, next)]?.focus(),
    )
  }
  const cell = (text: string, x: number, y: number) => (
    <Cell
      text={text}
      isEditable={isEditable}
      label={t('wiki.cell', 'Row {{row}}, column {{column}}', { row: y + 2, column: x + 1 })}
      onWrite={(written) =>
        y === -1
          ? store({ headers: headers.with(x, written) }, true)
          : store({ rows: rows.with(y, (rows[y] ?? []).with(x, written)) }, true)
      }
    />
  )
  return (
    <div className="group/table min-w-0 flex-1">
      <div className="overflow-x-auto rounded-md border">
        {/* Keys are heard on the way up from the cells. */}
        {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
        <table ref={table} onKeyDown={isEditable ? goOn : undefined} className="w-full text-base">
          <thead className="bg-muted text-sm text-muted-foreground">
            <tr>
              {headers.map((header, x) => (
                <th
                  key={x}
                  scope="col"
                  className={classes(
                    'min-w-24 border-e font-medium last:border-e-0',
                    isRight[x] ? 'text-end' : 'text-start',
                  )}
                >
                  {cell(header, x, -1)}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map((row, y) => (
              <tr key={y} className="border-t">
                {headers.map((_, x) => (
                  <td key={x} className={classes('border-e align-top last:border-e-0', isRight[x] && 'tnum text-end')}>
                    {cell(row[x] ?? '', x, y)}
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      {isEditable && (
        <div className="mt-1 hidden flex-wrap gap-1 group-focus-within/table:flex">
          <Button {...keepFocus} size="xs" variant="ghost" icon={Rows3} onClick={() => addRow(place().y)}>
            {t('wiki.addRow', 'Add row')}
          </Button>
          <Button
            {...keepFocus}
            size="xs"
            variant="ghost"
            icon={Columns3}
            onClick={() => {
              const { x } = place()
              store({ headers: headers.toSpliced(x + 1, 0, ''), rows: rows.map((row) => row.toSpliced(x + 1, 0, '')) })
            }}
          >
            {t('wiki.addColumn', 'Add column')}
          </Button>
          <Button
            {...keepFocus}
            size="xs"
            variant="ghost"
            icon={Trash2}
            disabled={rows.length === 0}
            onClick={() => store({ rows: rows.toSpliced(Math.max(0, place().y), 1) })}
          >
            {t('wiki.deleteRow', 'Delete row')}
          </Button>
          <Button
            {...keepFocus}
            size="xs"
            variant="ghost"
            icon={Trash2}
            disabled={headers.length < 2}
            onClick={() => {
              const { x } = place()
              store({ headers: headers.toSpliced(x, 1), rows: rows.map((row) => row.toSpliced(x, 1)) })
            }}
          >
            {t('wiki.deleteColumn', 'Delete column')}
          </Button>
        </div>
      )}
    </div>
  )
}
