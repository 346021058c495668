/*
 * Warns about sheets that are larger than the room they get, and lists what the import leaves out.
 * Both come in through the props: the sizes from the sheets that were found, the omissions as
 * short names that are put into words here. When there is nothing to say, nothing is drawn.
 */
import { Info, TriangleAlert } from 'lucide-react'
import { MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import type { FoundSheet, Omission } from './pendingImport'

/**
 * The record needs an entry for each kind of omission, so a new kind does not compile until it has
 * words. They are kept as key and English text and translated only while drawing, when the
 * language is known.
 */
const words: Record<Omission, Text> = {
  truths: text('sheets:omitted.truths', 'yes and no (they become 1 and 0)'),
  letters: text('sheets:omitted.letters', 'turned, indented and raised text (the words stay)'),
  borders: text('sheets:omitted.borders', 'borders that differ by side (all sides get the same line)'),
  tables: text('sheets:omitted.tables', 'stripes and colors of tables'),
  hiddenLines: text('sheets:omitted.hiddenLines', 'hidden rows, columns and sheets (they may show)'),
  protection: text('sheets:omitted.protection', 'protection of single cells'),
  filters: text('sheets:omitted.filters', 'filters'),
  groups: text('sheets:omitted.groups', 'groups of rows and columns'),
  paper: text('sheets:omitted.paper', 'headers and footers on paper'),
  tabColors: text('sheets:omitted.tabColors', 'colors of tabs'),
  names: text('sheets:omitted.names', 'names of ranges (formulas name the cells instead)'),
  pictures: text('sheets:omitted.pictures', 'images'),
  charts: text('sheets:omitted.charts', 'charts'),
  pivots: text('sheets:omitted.pivots', 'pivot tables (their figures stay)'),
  comments: text('sheets:omitted.comments', 'comments'),
  choices: text('sheets:omitted.choices', 'lists of choices'),
  rules: text('sheets:omitted.rules', 'colors by rule'),
  macros: text('sheets:omitted.macros', 'macros'),
  otherFiles: text('sheets:omitted.otherFiles', 'formulas that read other files (their results stay)'),
  formulas: text('sheets:omitted.formulas', 'formulas that cannot be calculated here (their results stay)'),
  oldLook: text('sheets:omitted.oldLook', 'formulas (their results stay), colors and widths'),
}

/**
 * The sheets are those that would really go in: for a place over cells, ImportDialog passes just
 * the chosen one. Without a room a whole empty sheet is assumed.
 */
type Props = {
  sheets: FoundSheet[]
  leftOut: Omission[]
  /** How much lies between the active cell and the end of the sheet. */
  room?: { rows: number; cols: number }
}

/** What of the file cannot come along, said before anything is imported. */
export function ImportNotes({ sheets, leftOut, room = { rows: MAX_ROWS, cols: MAX_COLS } }: Props) {
  const { t, i18n } = useTranslation('sheets')
  // Groups digits as the language does: 50000 becomes 50,000 in English and 50.000 in German.
  const number = (count: number) => count.toLocaleString(i18n.language)
  // A sheet that fills the room exactly still fits. Starting from the tenth row there are nine
  // rows less, so a sheet that would fit a new one can be too long here.
  const large = sheets.filter(({ rowCount, columnCount }) => rowCount > room.rows || columnCount > room.cols)
  // Rows are looked at first, and the columns are named only if the rows fit. The warning is an
  // alert that screen readers speak at once, while the list below it is plain text. ListFormat
  // sets the commas and the last "and" by language.
  return (
    <>
      {large.map(({ name, rowCount, columnCount }) => (
        <p key={name} role="alert" className="flex gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          <TriangleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
          {rowCount > room.rows
            ? t(
                'import.tooManyRows',
                '{{name}} has {{rows}} rows, and there is room for {{most}}. The rows after that are left out.',
                {
                  name,
                  rows: number(rowCount),
                  most: number(room.rows),
                },
              )
            : t(
                'import.tooManyCols',
                '{{name}} has {{cols}} columns, and there is room for {{most}}. The columns after that are left out.',
                {
                  name,
                  cols: number(columnCount),
                  most: number(room.cols),
                },
              )}
        </p>
      ))}
      {leftOut.length > 0 && (
        <p className="flex gap-2 text-sm text-muted-foreground">
          <Info size={16} className="mt-0.5 shrink-0" aria-hidden />
          {t('import.leftOut', 'Left out: {{things}}', {
            things: new Intl.ListFormat(i18n.language).format(
              leftOut.map((kind) => t(words[kind].key, words[kind].english)),
            ),
          })}
        </p>
      )}
    </>
  )
}
