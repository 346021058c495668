/*
 * Puts together the whole row of tools as one array: letter tools first, then cell tools, then
 * number format, sorting, freezing and what opens panels or dialogs. The signs of the chosen cell
 * are read once in useTools and handed down, so each group shows the same state. Rendering only
 * prepares labels and marks; the work happens in the callbacks, which act on the book of the
 * editor or set one of its states, such as side, dialog or search. The code for charts and pivot
 * tables is loaded only when its button is used.
 */
import {
  AlignVerticalJustifyCenter,
  AlignVerticalJustifyEnd,
  AlignVerticalJustifyStart,
  ArrowDownAZ,
  ArrowDownZA,
  ChartColumn,
  DecimalsArrowLeft,
  DecimalsArrowRight,
  Grid2x2,
  type LucideIcon,
  Palette,
  Search,
  Sigma,
  Snowflake,
  Table2,
  TableCellsMerge,
  TextAlignCenter,
  TextAlignEnd,
  TextAlignStart,
  WrapText,
} from 'lucide-react'
import { chosenArea } from '~/modules/sheets/book/choose'
import { type Borders, setBorders, stepDecimals } from '~/modules/sheets/commands/formats'
import { freeze } from '~/modules/sheets/commands/lines'
import { toggleMerge } from '~/modules/sheets/commands/merging'
import { sortCells } from '~/modules/sheets/dataTools/sortCells'
import type { Align } from '~/modules/sheets/grid/cellStyle'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { leadingColors, useBrandSwatches } from '~/shared/brand/brandColors'
import { addUp } from './addUp'
import { FormatSelect } from './FormatSelect'
import { type Tool, toolButton, toolMenu } from './tool'
import { type CellSigns, useCellSigns } from './useCellSigns'
import { useFormatActions } from './useFormatActions'
import { useLetterTools } from './useLetterTools'

/** Edges, merged cells, and where the text stands. */
function useCellTools({ format, align, isMerged }: CellSigns): Tool[] {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  const { set } = useFormatActions()
  // The mark follows align from the signs and not a field of format. The same value picks the icon
  // of the menu below, so it has to be 'left', 'center' or 'right'.
  const aligned = (label: string, icon: LucideIcon, to: Align) => ({
    label,
    icon,
    checked: align === to,
    onSelect: () => set({ align: to }),
  })
  // A format without verticalAlign counts as 'middle', so one of the three entries is marked even
  // in a cell that was never formatted.
  const placed = (label: string, icon: LucideIcon, to: 'top' | 'middle' | 'bottom') => ({
    label,
    icon,
    checked: (format.verticalAlign ?? 'middle') === to,
    onSelect: () => set({ verticalAlign: to }),
  })
  // Without a stored style the thin line is the one that is marked.
  const { borderStyle = 'thin' } = format
  const line = (label: string, to: typeof borderStyle) => ({
    label,
    checked: borderStyle === to,
    onSelect: () => set({ borderStyle: to }),
  })
  // These entries are commands and carry no mark, unlike the line styles above.
  const borders = (label: string, which: Borders) => ({
    label,
    // The area is read when the entry is chosen. Reading it during render could apply the borders
    // to an earlier selection.
    onSelect: () => setBorders(book, chosenArea(book), which),
  })
  return [
    toolMenu({
      id: 'borders',
      icon: Grid2x2,
      label: t('borders', 'Borders'),
      entries: [
        borders(t('border.all', 'All borders'), 'all'),
        borders(t('border.outer', 'Around the outside'), 'outer'),
        borders(t('border.bottom', 'Below'), 'bottom'),
        'line',
        borders(t('border.none', 'No borders'), 'none'),
        'line',
        line(t('border.thin', 'Thin lines'), 'thin'),
        line(t('border.thick', 'Thick lines'), 'thick'),
        line(t('border.dashed', 'Dashed lines'), 'dashed'),
        line(t('border.double', 'Double lines'), 'double'),
      ],
    }),
    toolButton({
      id: 'merge',
      icon: TableCellsMerge,
      label: isMerged ? t('unmerge', 'Unmerge cells') : t('mergeCells', 'Merge cells'),
      isOn: isMerged,
      // isMerged only sets the label and the pressed look. The direction isn't passed along:
      // toggleMerge gets nothing but the book and the area.
      run: () => toggleMerge(book, chosenArea(book)),
    }),
    toolMenu({
      id: 'align',
      icon: { left: TextAlignStart, center: TextAlignCenter, right: TextAlignEnd }[align],
      label: t('align', 'Alignment'),
      isFirst: true,
      entries: [
        aligned(t('alignStart', 'At the start'), TextAlignStart, 'left'),
        aligned(t('alignCenter', 'Centered'), TextAlignCenter, 'center'),
        aligned(t('alignEnd', 'At the end'), TextAlignEnd, 'right'),
        'line',
        placed(t('alignTop', 'At the top'), AlignVerticalJustifyStart, 'top'),
        placed(t('alignMiddle', 'In the middle'), AlignVerticalJustifyCenter, 'middle'),
        placed(t('alignBottom', 'At the bottom'), AlignVerticalJustifyEnd, 'bottom'),
      ],
    }),
    toolButton({
      id: 'wrap',
      icon: WrapText,
      label: t('wrap', 'Wrap text'),
      isOn: format.wrap === 'wrap',
      // Switching off writes undefined instead of a second value, so the test for 'wrap' is the
      // only one that is needed.
      run: () => set({ wrap: format.wrap === 'wrap' ? undefined : 'wrap' }),
    }),
  ]
}

/** Less than this, and a chart is lost on paper. */
const leastSeen = 1.5

/** Everything that the row of tools offers, for the cell that is chosen. */
export function useTools(): Tool[] {
  const { t } = useTranslation('sheets')
  const { book, editing, search, dialog, side, project } = useSheetEditor()
  const signs = useCellSigns()
  const { format, isFrozen } = signs
  const { data: swatches } = useBrandSwatches(project.workspace_id)
  // Takes the first leading colour that stands out enough from white. White on white has a
  // contrast of 1 and is passed over, black has 21 and would do. If no colour reaches 1.5,
  // chartColor is undefined and insertChart is called without one.
  const chartColor = leadingColors(swatches).find(({ value }) => contrastOf(value, '#ffffff') >= leastSeen)?.value
  const letters = useLetterTools(format)
  const cells = useCellTools(signs)
  // In the first cell there is nothing before it: then the first row is meant.
  const freezeHere = () => {
    // Rows and columns count from 0, so the position of the cell is also the number of lines
    // before it. Row 4, column 2 freezes 4 rows and 2 columns; row 0, column 2 freezes 0 rows and
    // 2 columns; row 0, column 0 would freeze nothing and therefore gives 1 row.
    const { row, col } = book.selection.get().active
    freeze(book, row || (col > 0 ? 0 : 1), col)
  }
  const draw = () =>
    void import('~/modules/sheets/charts/chartCommands').then(({ insertChart }) => {
      // The panel needs the id of the new chart. If insertChart returns none, the side stays as it
      // was.
      const id = insertChart(book, chartColor)
      if (id) side.set({ kind: 'chart', id })
    })
  /** Opens the one of this sheet, or makes one of what is chosen. */
  const summarize = () =>
    void import('~/modules/sheets/pivot/pivotCommands').then(({ insertPivot }) => {
      // This is asked first, so a sheet that has a pivot table only gets its panel opened and no
      // second table. Otherwise the panel opens only if insertPivot reports success.
      const isThere = book.sheet().settings.has('pivot')
      if (isThere || insertPivot(book, t('pivot.title', 'Pivot table'))) side.set({ kind: 'pivot' })
    })
  // The order of this array is the order of the tools, and isFirst marks where a group begins.
  return [
    ...letters,
    ...cells,
    { id: 'format', width: 116, isFirst: true, drawn: <FormatSelect format={format} /> },
    toolButton({
      id: 'fewer',
      icon: DecimalsArrowLeft,
      label: t('fewerDecimals', 'Fewer decimals'),
      run: () => stepDecimals(book, chosenArea(book), -1),
    }),
    toolButton({
      id: 'more',
      icon: DecimalsArrowRight,
      label: t('moreDecimals', 'More decimals'),
      run: () => stepDecimals(book, chosenArea(book), 1),
    }),
    toolMenu({
      id: 'sort',
      icon: ArrowDownAZ,
      isFirst: true,
      label: t('sort.label', 'Sort'),
      entries: [
        { label: t('sort.up', 'Smallest or A first'), icon: ArrowDownAZ, onSelect: () => sortCells(book, true) },
        { label: t('sort.down', 'Largest or Z first'), icon: ArrowDownZA, onSelect: () => sortCells(book, false) },
      ],
    }),
    toolButton({
      id: 'freeze',
      icon: Snowflake,
      label: isFrozen ? t('unfreeze', 'Unfreeze') : t('freeze', 'Freeze everything before this cell'),
      isOn: isFrozen,
      // While something is frozen, the button releases it wherever the chosen cell is. Moving the
      // frozen edge therefore takes two clicks: one to release, one to freeze at the new cell.
      run: () => (isFrozen ? freeze(book, 0, 0) : freezeHere()),
    }),
    toolButton({ id: 'sum', icon: Sigma, label: t('addUp', 'Add up'), run: () => addUp(book, editing) }),
    toolButton({ id: 'chart', icon: ChartColumn, label: t('chart.insert', 'Insert chart'), run: draw }),
    toolButton({ id: 'pivot', icon: Table2, label: t('pivot.title', 'Pivot table'), run: summarize }),
    toolButton({
      id: 'rules',
      icon: Palette,
      label: t('rules', 'Color by rule…'),
      run: () => dialog.set({ kind: 'rules' }),
    }),
    toolButton({
      id: 'find',
      icon: Search,
      label: t('writing:find.find', 'Find'),
      shortcut: '⌘F',
      // Each click starts afresh: an earlier word and its hits are replaced by an empty search.
      run: () => search.set({ wanted: '', hits: [], current: 0 }),
    }),
  ]
}
