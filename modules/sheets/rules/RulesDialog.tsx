/*
 * Shows a dialog that adds a colour rule for the chosen cells and lists the rules of the whole
 * sheet, each with a button to remove it. A rule lives in the settings of its sheet under `rule:`
 * and its id; adding writes it there and removing writes null. Limits are read from what is typed
 * into plain text for storing, and `sentence` goes the other way for the list.
 */
import { Trash2 } from 'lucide-react'
import { chosenArea } from '~/modules/sheets/book/choose'
import { formatValue } from '~/modules/sheets/formats/formatValue'
import { readTyped } from '~/modules/sheets/formats/readTyped'
import { rangeName } from '~/modules/sheets/model/address'
import { rulesOf } from '~/modules/sheets/model/openSheet'
import { type ConditionalFormat, conditions } from '~/modules/sheets/model/sheet'
import { ruleById } from '~/modules/sheets/model/storedWorkbook'
import { keyIn } from '~/modules/sheets/model/workbook'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'

type Condition = ConditionalFormat['when']

/**
 * The `satisfies` makes the compiler ask for words for every condition, so a new one without them
 * does not build.
 */
const words = {
  above: text('sheets:when.above', 'is above'),
  below: text('sheets:when.below', 'is below'),
  between: text('sheets:when.between', 'is between'),
  equal: text('sheets:when.equal', 'is'),
  different: text('sheets:when.different', 'is not'),
  contains: text('sheets:when.contains', 'contains'),
  empty: text('sheets:when.empty', 'is empty'),
  filled: text('sheets:when.filled', 'is not empty'),
} satisfies { [when in Condition]: object }

/** Light grounds on which dark text can be read. */
const fills = {
  '#FDECC8': text('sheets:fill.amber', 'Amber'),
  '#FAD7D3': text('sheets:fill.red', 'Red'),
  '#D5EDDB': text('sheets:fill.green', 'Green'),
  '#D9E4FB': text('sheets:fill.blue', 'Blue'),
  '#E8DDF7': text('sheets:fill.purple', 'Purple'),
}

/**
 * Adding and removing are both handed to `book.change` under this name.
 */
const ruling = text('sheets:step.rule', 'Color by rule')

/** Colours the chosen cells for as long as they hold something, such as a thin margin. */
export function RulesDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  // Draws the dialog again when the book changes. It stays open after a rule is removed, and the
  // list has to follow.
  useObservable(book.changed)
  const [sheet, area] = [book.sheet(), chosenArea(book)]
  // Each check gives a message or false. Blank space counts as nothing entered, the value is asked
  // for unless the condition is "empty" or "filled", and the upper limit only for "between".
  const form = useForm(
    { when: 'below' as Condition, value: '', upTo: '', bgColor: '#FDECC8' },
    ({ when, value, upTo }) => ({
      value: !['empty', 'filled'].includes(when) && !value.trim() && t('ruleValue', 'Enter a value'),
      upTo: when === 'between' && !upTo.trim() && t('ruleValue', 'Enter a value'),
    }),
  )
  const { when } = form.values
  // Has to name the same conditions as the check above: a field that is hidden but still required
  // would block the form without showing why.
  const needsValue = when !== 'empty' && when !== 'filled'

  const add = () => {
    if (!form.check()) return
    const { value, upTo, bgColor } = form.values
    // "50%" is compared as the share that it is.
    const read = (typed: string) =>
      String(readTyped(typed, book.customs, book.calculation.formatAt(sheet, area.startRow, area.startCol)).value ?? '')
    const id = crypto.randomUUID()
    // The id stands both in the rule and in its key, which is how the list finds the entry to
    // remove. The upper limit is kept for other conditions as well; `sentence` shows it only for
    // "between".
    const rule = { ...area, id, when, value: read(value), upTo: read(upTo), format: { bgColor } }
    // Closes only when the change was made, so that otherwise the entries are still there.
    if (book.change(ruling, [['settings', keyIn(sheet, `rule:${id}`), ruleById(sheet, rule)]])) onClose()
  }
  // Only text that survives the way through a number and back is formatted: "0.5" does and can
  // read as 50% in a cell of shares, while "007" would become "7" and stays as it is. Empty text
  // stays empty, too, since Number('') is 0 and reads "0". The format is that of the first cell of
  // the rule, not of the cells chosen now.
  const sentence = ({ when: how, value = '', upTo = '', startRow, startCol }: ConditionalFormat) => {
    // Days and shares are kept as the numbers that they are compared with.
    const write = (limit: string) =>
      String(Number(limit)) === limit
        ? formatValue(Number(limit), book.calculation.formatAt(sheet, startRow, startCol), book.customs)
        : limit
    // Parts that are false or empty fall out, so "is empty" stands alone, while "between" gives
    // "is between 1 – 5".
    return [t(words[how].key, words[how].english), write(value), how === 'between' && `– ${write(upTo)}`]
      .filter(Boolean)
      .join(' ')
  }

  // The value is asked for only where the condition compares with one, and the second field joins
  // it for "between". The list below is left out while the sheet has no rules; it covers all of
  // them, also those for cells that are not chosen.
  return (
    <Dialog
      title={t('rulesTitle', 'Color by rule')}
      text={t('rulesText', 'For {{range}}, as long as the condition holds.', { range: rangeName(area) })}
      onClose={onClose}
      action={{ label: t('addRule', 'Add rule'), onClick: add }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          {...form.field('when')}
          label={t('condition', 'The cell')}
          options={conditions.map((value) => ({ value, label: t(words[value].key, words[value].english) }))}
        />
        {needsValue && <TextField {...form.field('value')} label={t('value', 'Value')} autoFocus />}
        {when === 'between' && <TextField {...form.field('upTo')} label={t('upTo', 'and')} />}
        <Select
          {...form.field('bgColor')}
          label={t('ground', 'Color')}
          options={Object.entries(fills).map(([value, label]) => ({
            value,
            label: t(label.key, label.english),
            mark: <span className="size-4 rounded-xs ring-1 ring-foreground/15" style={{ background: value }} />,
          }))}
        />
      </div>
      {rulesOf(sheet).length > 0 && (
        <ul className="mt-4 border-t pt-2" aria-label={t('rulesOnSheet', 'Rules on this sheet')}>
          {rulesOf(sheet).map((rule) => (
            <li key={rule.id} className="flex h-9 items-center gap-2 text-sm">
              <span
                className="size-4 shrink-0 rounded-xs ring-1 ring-foreground/15"
                style={{ background: rule.format.bgColor }}
              />
              <span className="tnum w-20 shrink-0 truncate font-medium">{rangeName(rule)}</span>
              <span className="min-w-0 flex-1 truncate text-muted-foreground">{sentence(rule)}</span>
              <IconButton
                size="sm"
                icon={Trash2}
                label={t('removeRule', 'Remove rule')}
                onClick={() => book.change(ruling, [['settings', keyIn(sheet, `rule:${rule.id}`), null]])}
              />
            </li>
          ))}
        </ul>
      )}
    </Dialog>
  )
}
