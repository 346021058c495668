/*
 * Edits a range as text and lets the selection on the sheet fill in that text. While `isPicking`
 * is set, each new selection replaces the typed text; the caller hears of a range only when it is
 * confirmed by Enter, by the button or by leaving the field.
 */
import { Check, MousePointerClick } from 'lucide-react'
import { useEffect, useState } from 'react'
import { chosenArea } from '~/modules/sheets/book/choose'
import { rangeName, type RangeBounds } from '~/modules/sheets/model/address'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import { readRange } from './TypedRange'

type Props = { label: string; value: RangeBounds; onChange: (range: RangeBounds) => void }

/** A range that is typed, or chosen on the sheet. */
export function RangeField({ label, value, onChange }: Props) {
  const { t } = useTranslation('sheets')
  const { book, isPicking } = useSheetEditor()
  const picks = useObservable(isPicking)
  const [typed, setTyped] = useState(rangeName(value))
  const [isWrong, setWrong] = useState(false)
  useEffect(() => {
    if (!picks) return undefined
    return book.selection.subscribe(() => setTyped(rangeName(chosenArea(book))))
  }, [picks, book])
  // If the field goes away during picking, the flag must not stay behind: while it is set,
  // selecting cells does not close the chart or pivot panel.
  useEffect(() => () => isPicking.set(false), [isPicking])
  // Picking ends in any case, but an unreadable text stays in the field with a message and changes
  // nothing. Comparing the names avoids a change without effect: "a1:b8" for A1:B8 is not
  // reported.
  const keep = () => {
    const range = readRange(typed)
    setWrong(!range)
    isPicking.set(false)
    if (range && rangeName(range) !== rangeName(value)) onChange(range)
  }
  // A click on the sheet takes the focus from the field, so leaving it does not confirm anything
  // while cells are being picked.
  return (
    <div className="flex items-start gap-1">
      <div className="min-w-0 flex-1">
        <TextField
          size="sm"
          inset
          hideLabel
          prefix={label}
          label={label}
          value={typed}
          onChange={setTyped}
          problem={isWrong ? t('range.wrong', 'Enter a range such as A1:B8') : undefined}
          onBlur={() => !picks && keep()}
          onKeyDown={(event) => event.key === 'Enter' && keep()}
        />
      </div>
      <IconButton
        size="sm"
        icon={picks ? Check : MousePointerClick}
        label={picks ? t('range.take', 'Use the selected cells') : t('range.pick', 'Select on the sheet')}
        aria-pressed={picks}
        onClick={() => (picks ? keep() : isPicking.set(true))}
      />
    </div>
  )
}
