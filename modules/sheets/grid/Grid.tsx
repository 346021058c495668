/*
 * Hands an empty grid element to mountGrid and lays the field for writing, the formula help, the
 * spoken cell and the charts beside it. React keeps no cells here: it renders again when the edit,
 * the open sheet or the presence of charts changes. The shared editor from the context ties the
 * parts together, and mountGrid reports back through setHelp where the help belongs.
 */
import { Suspense, useEffect, useRef, useState } from 'react'
import { EditorField } from '~/modules/sheets/editing/EditorField'
import { FormulaHelp } from '~/modules/sheets/editing/FormulaHelp'
import { SheetMenu } from '~/modules/sheets/menus/SheetMenu'
import { MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { nameOf } from '~/modules/sheets/model/openSheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable, usePart } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { mountGrid } from './mountGrid'
import { SpokenCell } from './SpokenCell'
import './grid.css'

const ChartLayer = lazyPart(() => import('~/modules/sheets/charts/ChartLayer').then((file) => file.ChartLayer))

/** The cells of the open sheet, and the field in which they are written. */
export function Grid() {
  const { t } = useTranslation('sheets')
  const editor = useSheetEditor()
  const { book, editing, focusGrid } = editor
  const place = useRef<HTMLDivElement>(null)
  const [help, setHelp] = useState({ top: 0, start: 0 })
  const edited = useObservable(editing.edited)
  const sheetId = useObservable(book.sheetId)
  // Asks the whole order of the workbook, not just the open sheet, so changing sheets does not by
  // itself take the chart layer away.
  const hasCharts = usePart(book.changed, () => book.workbook.order().some(({ charts }) => charts.size > 0))
  // What mountGrid returns is the cleanup of the effect, so a new editor first releases the old
  // grid.
  useEffect(() => (place.current ? mountGrid(place.current, editor, setHelp) : undefined), [editor])

  // An edit can outlast a change of sheet; its field and help show only over the sheet that it
  // belongs to.
  const isOpen = edited?.field === 'cell' && edited.sheetId === sheetId
  return (
    <div className="relative isolate min-w-0 flex-1 overflow-clip bg-card">
      <SheetMenu>
        <div
          ref={place}
          role="grid"
          // By keys the cells are reached through their field, and left backwards through here.
          tabIndex={0}
          onFocus={({ target, currentTarget, relatedTarget }) => {
            // Without the second condition, going backwards out of the cell field would land here
            // and be sent straight back into it.
            if (target === currentTarget && relatedTarget !== editing.fields.cell) focusGrid()
          }}
          aria-label={nameOf(book.sheet())}
          aria-readonly={book.isReadOnly}
          aria-rowcount={MAX_ROWS}
          aria-colcount={MAX_COLS}
          className="sheet-grid absolute inset-0 touch-manipulation overflow-auto overscroll-contain outline-none select-none"
        />
      </SheetMenu>
      <EditorField
        field="cell"
        resting=""
        isReadOnly={book.isReadOnly}
        aria-label={t('cell', 'Cell')}
        className={classes('sheet-editor', isOpen && 'is-open')}
      />
      {isOpen && <FormulaHelp place={help} />}
      <SpokenCell />
      <Suspense>{hasCharts && <ChartLayer />}</Suspense>
    </div>
  )
}
