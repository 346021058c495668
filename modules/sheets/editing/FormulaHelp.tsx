/*
 * Draws one of two boxes under the formula being written: a list of functions to pick from, or the
 * parameters of the function around the caret. Both are worked out afresh from the text and caret
 * of the open edit, and the list goes before the hint. Which entry is marked, and whether the list
 * was closed, is kept in the shared `help`, outside this component. A picked entry goes back into
 * the edit through `editing.replace`.
 */
import { useEffect } from 'react'
import { hasDecimalComma } from '~/modules/sheets/commands/cells'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { keepFocus } from '~/shared/writing/keepFocus'
import { functionHintAt } from './functionHint'
import { suggestionsAt, takeSuggestion } from './suggestions'

/** Below the text that is written: the functions that begin like it, or what the one at the caret wants. */
export function FormulaHelp({ place }: { place: { top: number; start: number } }) {
  const { t } = useTranslation('sheets')
  const { book, editing, help } = useSheetEditor()
  const edited = useObservable(editing.edited)
  const { highlighted, isClosed } = useObservable(help)
  const text = edited?.text ?? ''
  // A new text makes the old mark meaningless, as the entries may be others. With -1 the first
  // entry still looks marked, since the list takes the larger of 0 and this number.
  useEffect(() => help.set({ highlighted: -1 }), [help, text])
  if (!edited) return null
  const { entries } = isClosed ? { entries: [] } : suggestionsAt(text, edited.caret)
  // A closed list counts as empty, so the hint can take its place.
  const hint = entries.length > 0 ? undefined : functionHintAt(text, edited.caret)
  if (entries.length === 0 && !hint) return null
  // As the person writes it.
  const between = hasDecimalComma(book) ? '; ' : ', '
  const style = { top: place.top + 4, insetInlineStart: place.start }
  const box = 'absolute z-dock max-w-[calc(100%-1rem)] rounded-lg bg-popover text-sm text-popover-foreground shadow-md'
  if (hint)
    return (
      <output style={style} className={`${box} px-3 py-1.5`}>
        <span dir="ltr">
          {hint.fn.name}(
          {hint.params.map((name, at) => (
            <span key={name}>
              {at > 0 && between}
              <span className={at === hint.paramIndex ? 'font-semibold text-primary-text' : 'text-muted-foreground'}>
                {name}
              </span>
            </span>
          ))}
          )
        </span>
      </output>
    )
  // The name is cut off the syntax, as it stands in front already: "SUM(a, b)" loses its first 4
  // letters and the last one, which leaves "a, b", or "a; b" where the comma is the decimal sign.
  return (
    // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- the focus stays in the formula
    <div role="listbox" aria-label={t('functions', 'Functions')} style={style} className={`${box} w-80 p-1`}>
      {entries.map((entry, at) => (
        <button
          type="button"
          tabIndex={-1}
          key={entry.name}
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
          role="option"
          aria-selected={at === Math.max(0, highlighted)}
          {...keepFocus}
          onClick={() => editing.replace(...takeSuggestion(text, edited.caret, entry))}
          className={classes(
            'flex h-8 w-full items-center gap-2 rounded-sm px-2 text-start',
            at === Math.max(0, highlighted) && 'bg-accent text-accent-foreground',
          )}
        >
          <span className="font-medium">{entry.name}</span>
          <span className="min-w-0 truncate text-xs text-muted-foreground" dir="ltr">
            {entry.syntax.slice(entry.name.length + 1, -1).replaceAll(', ', between)}
          </span>
        </button>
      ))}
    </div>
  )
}
