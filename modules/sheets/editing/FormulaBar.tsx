/*
 * Puts the address box, the text of the active cell and the help for formulas in one strip. The
 * field rests on the text read from the book and shows the open edit instead as soon as there is
 * one. An edit begun in the grid brings up the two buttons here as well, while the help appears
 * just for one that belongs to the bar.
 */
import { Check, SquareFunction, X } from 'lucide-react'
import { AssistantButton } from '~/modules/sheets/assistant/AssistantButton'
import { editorText } from '~/modules/sheets/commands/cells'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { keepFocus } from '~/shared/writing/keepFocus'
import { CellReferenceBox } from './CellReferenceBox'
import { EditorField } from './EditorField'
import { FormulaHelp } from './FormulaHelp'

/** Where one is, and all that the cell holds, however narrow it is on the grid. */
export function FormulaBar() {
  const { t } = useTranslation('sheets')
  const { book, editing } = useSheetEditor()
  // One edit is shared by the grid and the bar, so both fields show the same text while it is
  // open.
  const edited = useObservable(editing.edited)
  const { active } = useObservable(book.selection)
  // The values are not used, but the subscriptions are needed: `editorText` below reads straight
  // from the book, and without them the bar would keep an old text after a change to the cell or a
  // switch of sheets.
  useObservable(book.changed)
  useObservable(book.sheetId)
  return (
    <div className="relative flex min-h-9 shrink-0 items-stretch border-b bg-card max-md:min-h-11 max-md:border-t max-md:border-b-0">
      <CellReferenceBox />
      <SquareFunction size={16} className="ms-3 mt-2.5 shrink-0 text-muted-foreground max-md:mt-3.5" aria-hidden />
      <EditorField
        field="bar"
        resting={editorText(book, book.sheet(), active.row, active.col)}
        isReadOnly={book.isReadOnly}
        aria-label={t('formulaBar.content', 'Content of the cell')}
        className="max-h-24 min-w-0 flex-1 overflow-y-auto px-3 py-2 text-sm whitespace-pre-wrap outline-none max-md:py-2.5 max-md:text-base"
      />
      {edited && (
        <div className="flex items-center pe-2" {...keepFocus}>
          <IconButton size="sm" icon={X} label={t('common:cancel', 'Cancel')} shortcut="Esc" onClick={editing.cancel} />
          <IconButton
            size="sm"
            icon={Check}
            label={t('formulaBar.accept', 'Accept')}
            shortcut="↵"
            onClick={() => editing.commit()}
          />
        </div>
      )}
      {/* Others have it beside the tools. */}
      {book.isReadOnly && (
        <div className="flex items-center pe-3 max-md:hidden">
          <AssistantButton />
        </div>
      )}
      {edited?.field === 'bar' && <FormulaHelp place={{ top: 36, start: 112 }} />}
    </div>
  )
}
