/*
 * A form for a chart that keeps no state of its own: its values come from `config`, and a change
 * goes out as a part of a config that the caller has to merge and hand back. Choices that are made
 * at once, such as the kind, a pasted table or a switch, go to `onChange`. Typing in a cell and
 * picking a color go to `onLive` until `onCommit` ends them.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CellGrid } from '~/shared/drawing/elements/table/CellGrid'
import { withLine, withoutLine, withTexts } from '~/shared/drawing/elements/table/lines'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { type ChartConfig, type ChartKind, chartKinds, colorOfPart, partsOf } from './chartConfig'

type Props = {
  config: ChartConfig
  /**
   * Gets only the fields that changed, but `rows` and `colors` come as whole new lists, so a
   * shallow merge is enough.
   */
  onChange: (part: Partial<ChartConfig>) => void
  /** While somebody still types or drags; without it `onChange` is told. */
  onLive?: (part: Partial<ChartConfig>) => void
  /** What was told while it went on is one step. */
  onCommit?: () => void
  swatches: Option[]
  disabled?: boolean
  /** Its numbers may change, its colors not. */
  hasFixedColors?: boolean
  /**
   * This and `onAsked` are not read here: they go on to the `CellGrid` as the rest of the props.
   */
  asked?: { row: number; column: number }
  onAsked?: () => void
}

/** The numbers of a chart, and how they are drawn. */
export function ChartFields({
  config,
  onChange,
  onLive = onChange,
  onCommit = () => undefined,
  swatches,
  disabled,
  hasFixedColors,
  ...cell
}: Props) {
  const { t } = useTranslation('editor')
  // As a record over `ChartKind` it must name each kind: one more in `chartKinds` does not compile
  // until it has a name here.
  const kinds: Record<ChartKind, string> = {
    column: t('chart.column', 'Columns'),
    bar: t('chart.bar', 'Bars'),
    line: t('chart.line', 'Line'),
    area: t('chart.area', 'Area'),
    pie: t('chart.pie', 'Pie'),
    donut: t('chart.donut', 'Ring'),
  }
  // Adding and removing pass on a place of at least 1, because row 0 and column 0 hold the names.
  // Picking one color writes the colors of all parts: with three parts and no colors yet, a pick
  // for the second stores usual, picked, usual. The switches fall back to the same values as
  // `drawChart`, legend on and figures off.
  return (
    <>
      <Select
        inset
        hideLabel
        size="sm"
        label={t('chart.kind', 'Kind of chart')}
        disabled={disabled}
        options={chartKinds.map((value) => ({ value, label: kinds[value] }))}
        value={config.kind}
        onChange={(kind) => onChange({ kind })}
      />
      <CellGrid
        label={t('chart.numbers', 'Numbers')}
        least={2}
        rows={config.rows}
        disabled={disabled}
        onWrite={(text, row, column) =>
          onLive({ rows: config.rows.with(row, (config.rows[row] ?? []).with(column, text)) })
        }
        onPaste={(texts, place) => {
          // With its names and figures the copied table is the whole chart: nothing of the example stays.
          const isWhole = place.row + place.column === 0 && texts.length > 1 && (texts[0]?.length ?? 0) > 1
          // A table of 3 by 2 cells pasted at the top left starts from no rows. A single column or
          // row there, or anything pasted further in, is written into the rows that exist.
          onChange({ rows: withTexts(isWhole ? [] : config.rows, texts, place, (text) => text) })
        }}
        onCommit={onCommit}
        onAdd={(side, at) => onChange({ rows: withLine(config.rows, side, Math.max(1, at), '') })}
        onRemove={(side, at) => onChange({ rows: withoutLine(config.rows, side, Math.max(1, at)) })}
        {...cell}
      />
      <div className="flex flex-wrap">
        {partsOf(config).map((name, at) => (
          <ColorPicker
            // The parts have no other name than their place.
            // oxlint-disable-next-line react/no-array-index-key
            key={at}
            hideLabel
            onlySwatch
            label={t('chart.color', 'Color of {{name}}', { name: name || at + 1 })}
            disabled={disabled || hasFixedColors}
            value={colorOfPart(config, at)}
            swatches={swatches}
            onChange={(color) =>
              onLive({ colors: partsOf(config).map((_, part) => (part === at ? color : colorOfPart(config, part))) })
            }
            onCommit={onCommit}
          />
        ))}
      </div>
      <Switch
        label={t('chart.legend', 'Legend')}
        disabled={disabled}
        value={config.showLegend ?? true}
        onChange={(showLegend) => onChange({ showLegend })}
      />
      <Switch
        label={t('chart.values', 'Values')}
        disabled={disabled}
        value={config.showValues ?? false}
        onChange={(showValues) => onChange({ showValues })}
      />
    </>
  )
}
