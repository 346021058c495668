import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Side, withCellText, withLine, withoutLine, withTexts } from '~/shared/drawing/elements/table/lines'
import {
  applyTableStyle,
  applyTableStylePreset,
  brandStyle,
  brandTableStyle,
  paintTable,
  type TablePart,
  tablePartColor,
  type TableStyle,
  tableStylePresets,
  withHeader,
} from '~/shared/drawing/elements/table/tableStyles'
import type { CanvasElement, TableConfig } from '~/shared/drawing/page/element'
import { type Text, text } from '~/packages/core/text'
import { CellGrid } from '~/shared/drawing/elements/table/CellGrid'
import { classes } from '~/shared/ui/classes'
import { Switch } from '~/shared/ui/Switch'
import { useCanvasEditor, useEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { CompactFillPicker } from '~/shared/drawing/fill/CompactFillPicker'
import { InspectorSection } from './InspectorSection'
import { usedColors } from './usedColors'
import { sharedValue, useElementChange } from './useElementChange'

const names: Record<string, Text> = {
  [brandStyle]: text('editor:diagram.brand', 'Your brand'),
  lines: text('editor:table.lines', 'Lines'),
  ink: text('editor:table.ink', 'Ink'),
  stripes: text('editor:table.stripes', 'Stripes'),
  clay: text('editor:table.clay', 'Clay'),
  moss: text('editor:table.moss', 'Moss'),
  plain: text('editor:table.plain', 'Plain'),
}

const parts: { part: TablePart; label: Text }[] = [
  { part: 'header', label: text('editor:table.headerColor', 'Headers') },
  { part: 'stripes', label: text('editor:table.stripeColor', 'Every other row') },
  { part: 'lines', label: text('editor:table.lineColor', 'Lines') },
]

/** Three rows in the colours of a style. */
function StylePicture({ style }: { style: TableStyle }) {
  const { headerRowStyle, headerColumnStyle, alternateRowColor, borderColor = '#ffffff00' } = style
  const ground = (row: number, column: number) => {
    if (row === 0) return headerRowStyle?.backgroundColor
    if (column === 0) return headerColumnStyle?.backgroundColor
    return row % 2 ? alternateRowColor : undefined
  }
  return (
    <svg viewBox="0 0 60 36" className="w-full rounded-xs bg-white" aria-hidden="true">
      {[0, 1, 2].flatMap((row) =>
        [0, 1, 2].map((column) => (
          <rect
            key={`${row} ${column}`}
            x={column * 20}
            y={row * 12}
            width={20}
            height={12}
            fill={ground(row, column) ?? '#ffffff'}
            stroke={borderColor}
          />
        )),
      )}
      {[0, 1, 2].map((row) => (
        <path
          key={row}
          d={`M4,${row * 12 + 6}h10M24,${row * 12 + 6}h12M44,${row * 12 + 6}h8`}
          stroke={row ? '#94a3b8' : headerRowStyle?.textColor}
          strokeWidth={2}
        />
      ))}
    </svg>
  )
}

const none: TableConfig = { cells: [] }
const tableOf = ({ tableConfig = none }: CanvasElement) => tableConfig
const hasHeader = ({ headerRow, headerColumn }: TableConfig) => headerRow || headerColumn
const mostUsed = 14

/** The look of tables, and what is written in one. */
export function TableSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { store } = useCanvasEditor().design
  const ofBrand = brandTableStyle(useEditorState().brandColors ?? [])
  const styles = { ...(ofBrand && { [brandStyle]: ofBrand }), ...tableStylePresets }
  const { canChange, change, changeLive, settle } = useElementChange(elements, { tableConfig: undefined })
  const look = useElementChange(elements, { tableConfig: undefined, fill: undefined })
  const [first, ...others] = elements
  const set = (make: (table: TableConfig) => TableConfig) =>
    change((element) => ({ tableConfig: make(tableOf(element)) }))
  const preset = sharedValue(elements, (element) => tableOf(element).tableStylePreset)
  const nameOf = (id: string) => {
    const name = names[id]
    return name && t(name.key, name.english)
  }
  const header = (side: 'headerRow' | 'headerColumn', label: string) => (
    <Switch
      label={label}
      disabled={!look.canChange}
      value={elements.every((element) => tableOf(element)[side])}
      onChange={(isOn) => set((table) => withHeader(table, side, isOn))}
    />
  )
  /** The sides share their lengths evenly again, once there are more lines or fewer. */
  const setCells = (make: (cells: TableConfig['cells']) => TableConfig['cells']) =>
    set((table) => {
      const cells = make(table.cells)
      const isSame = cells.length === table.cells.length && cells[0]?.length === table.cells[0]?.length
      const next = { ...table, cells, ...(!isSame && { columnWidths: undefined, rowHeights: undefined }) }
      return applyTableStylePreset(next, table.tableStylePreset ?? '')
    })
  return (
    <InspectorSection title={t('table.title', 'Table')}>
      <div className="grid grid-cols-3 gap-2">
        {Object.entries(styles).map(([id, style]) => (
          <button
            key={id}
            type="button"
            aria-pressed={preset === id}
            disabled={!look.canChange}
            onClick={() => set((table) => applyTableStyle(table, id, style))}
            className={classes(
              'grid gap-1 rounded-md p-1 text-xs hover:bg-hover disabled:opacity-50',
              preset === id ? 'ring-2 ring-primary' : 'ring-1 ring-border',
            )}
          >
            <StylePicture style={style} />
            {nameOf(id)}
          </button>
        ))}
      </div>
      {header('headerRow', t('table.headerRow', 'Header row'))}
      {header('headerColumn', t('table.headerColumn', 'Header column'))}
      {parts
        .filter(({ part }) => part !== 'header' || elements.some((element) => hasHeader(tableOf(element))))
        .map(({ part, label }) => (
          <div key={part} className="grid grid-cols-2 items-center gap-2 text-sm">
            {t(label.key, label.english)}
            <CompactFillPicker
              disableGradient
              label={t(label.key, label.english)}
              disabled={!look.canChange}
              used={usedColors(store.pages.get()).slice(0, mostUsed)}
              value={sharedValue(elements, (element) => tablePartColor(tableOf(element), part)) ?? 'transparent'}
              onChange={(color) =>
                changeLive((element) => ({ tableConfig: paintTable(tableOf(element), part, color) }))
              }
              onCommit={settle}
            />
          </div>
        ))}
      {first && !others.length && (
        <CellGrid
          label={t('table.cells', 'Cells')}
          least={1}
          rows={tableOf(first).cells.map((cells) => cells.map((cell) => cell.text ?? ''))}
          disabled={!canChange}
          onWrite={(text, row, column) =>
            changeLive((element) => {
              const table = tableOf(element)
              return { tableConfig: { ...table, cells: withCellText(table.cells, row, column, text) } }
            })
          }
          onPaste={(texts, place) =>
            setCells((cells) => withTexts(cells, texts, place, (text, cell) => ({ ...cell, text })))
          }
          onCommit={settle}
          onAdd={(side: Side, at) => setCells((cells) => withLine(cells, side, at, {}))}
          onRemove={(side: Side, at) => setCells((cells) => withoutLine(cells, side, at))}
        />
      )}
    </InspectorSection>
  )
}
