import { ChevronDown, Table } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { insertTable } from '~/modules/documents/schema/tables/insertTable'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { keepFocus } from '~/shared/writing/keepFocus'
import { RibbonPopover } from './RibbonPopover'

const most = { columns: 8, rows: 8 }
const steps: Record<string, [number, number] | undefined> = {
  ArrowRight: [1, 0],
  ArrowLeft: [-1, 0],
  ArrowDown: [0, 1],
  ArrowUp: [0, -1],
}

/** Inserts a table of as many columns and rows as somebody points at. */
export function TableSizePicker() {
  const { t } = useTranslation('editor')
  const { editor, settings } = useDocumentEditor()
  const [{ columns, rows }, setSize] = useState({ columns: 3, rows: 3 })
  const within = (size: number, limit: number) => Math.min(limit, Math.max(1, size))
  const move = (event: KeyboardEvent<HTMLElement>) => {
    const step = steps[event.key]
    if (!step) return
    event.preventDefault()
    const next = { columns: within(columns + step[0], most.columns), rows: within(rows + step[1], most.rows) }
    setSize(next)
    const at = (next.rows - 1) * most.columns + next.columns - 1
    event.currentTarget.querySelectorAll('button')[at]?.focus()
  }
  return (
    <RibbonPopover icon={Table} label={t('ribbon.table', 'Table')} caret={ChevronDown}>
      {(close) => (
        <>
          {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the buttons are within */}
          <div className="grid w-max grid-cols-8" onKeyDown={move} {...keepFocus}>
            {Array.from({ length: most.columns * most.rows }, (_, index) => {
              const size = { columns: (index % most.columns) + 1, rows: Math.floor(index / most.columns) + 1 }
              const isIn = size.columns <= columns && size.rows <= rows
              return (
                <button
                  key={index}
                  type="button"
                  tabIndex={size.columns === columns && size.rows === rows ? 0 : -1}
                  aria-label={t('ribbon.tableSize', '{{columns}} × {{rows}} table', size)}
                  onPointerEnter={() => setSize(size)}
                  onClick={() => {
                    close()
                    insertTable(editor, size, settings.get())
                  }}
                  className="group/cell p-0.5 outline-none"
                >
                  <span
                    className={`block size-5 rounded-sm border group-focus-visible/cell:outline-2 ${isIn ? 'border-primary bg-primary-soft' : ''}`}
                  />
                </button>
              )
            })}
          </div>
          <p className="mt-2 text-center text-xs text-muted-foreground" aria-hidden>
            {t('ribbon.tableSize', '{{columns}} × {{rows}} table', { columns, rows })}
          </p>
        </>
      )}
    </RibbonPopover>
  )
}
