import { useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import {
  type ChartConfig,
  type ChartKind,
  chartKinds,
  colorOfPart,
  partsOf,
} from '~/modules/create/services/elements/chart/chartConfig'
import { withChart } from '~/modules/canvas/charts/chartElement'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { withLine, withoutLine } from '~/modules/canvas/tools/lines'
import type { CanvasElement } from '~/modules/create/services/page/element'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { CellGrid } from './CellGrid'
import { InspectorSection } from './InspectorSection'
import { useElementChange } from './useElementChange'
import { colorSwatches } from './usedColors'

export function ChartSection({ elements: [element] }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('common')
  if (!element) return null
  return (
    <InspectorSection title={t('chartEditor.chart', 'Chart')}>
      {element.chartConfig ? (
        <ChartFields element={element} config={element.chartConfig} />
      ) : (
        <p className="text-sm text-muted-foreground">
          {t(
            'chartEditor.legacyMessage',
            'This chart was created before inline editing was available. Delete and re-create it from the Charts panel to enable editing.',
          )}
        </p>
      )}
    </InspectorSection>
  )
}

/** The drawing belongs to the size that the chart had: it is made anew for another one. */
function useDrawnToSize(element: CanvasElement, config: ChartConfig): void {
  const { store, isReadOnly } = useCanvasEditor().design
  const { id, width, height, chartSvgViewBox } = element
  useEffect(() => {
    if (isReadOnly || chartSvgViewBox === `0 0 ${width} ${height}`) return
    const page = store.pages.get().find(({ elements }) => elements.some((one) => one.id === id))
    // It follows from the new size, which is a step of its own already.
    if (page)
      store.applyChange(
        updateElements(store, page.id, [id], (now) => withChart(now, config)),
        'opening',
      )
  }, [store, isReadOnly, id, width, height, chartSvgViewBox, config])
}

function ChartFields({ element, config }: { element: CanvasElement; config: ChartConfig }) {
  const { t } = useTranslation('editor')
  const { store } = useCanvasEditor().design
  const elements = [element]
  const { canChange, change, changeLive, settle } = useElementChange(elements, { chartConfig: undefined })
  useDrawnToSize(element, config)
  const set = (part: Partial<ChartConfig>) => change((now) => withChart(now, { ...config, ...part }))
  const setLive = (part: Partial<ChartConfig>) => changeLive((now) => withChart(now, { ...config, ...part }))
  const kinds: Record<ChartKind, string> = {
    column: t('chart.column', 'Columns'),
    bar: t('chart.bar', 'Bars'),
    line: t('chart.line', 'Line'),
    area: t('chart.area', 'Area'),
    pie: t('chart.pie', 'Pie'),
    donut: t('chart.donut', 'Ring'),
  }
  return (
    <>
      <Select
        inset
        hideLabel
        size="sm"
        label={t('chart.kind', 'Kind of chart')}
        disabled={!canChange}
        options={chartKinds.map((value) => ({ value, label: kinds[value] }))}
        value={config.kind}
        onChange={(kind) => set({ kind })}
      />
      <CellGrid
        label={t('chart.numbers', 'Numbers')}
        least={2}
        rows={config.rows}
        disabled={!canChange}
        onWrite={(text, row, column) =>
          setLive({ rows: config.rows.with(row, (config.rows[row] ?? []).with(column, text)) })
        }
        onCommit={settle}
        onAdd={(side, at) => set({ rows: withLine(config.rows, side, Math.max(1, at), '') })}
        onRemove={(side, at) => set({ rows: withoutLine(config.rows, side, Math.max(1, at)) })}
      />
      <div className="flex flex-wrap">
        {partsOf(config).map((name, at) => (
          <ColorPicker
            // The parts have no other name than their place.
            // oxlint-disable-next-line react/no-array-index-key
            key={at}
            hideLabel
            onlySwatch
            label={t('chart.color', 'Colour of {{name}}', { name: name || at + 1 })}
            disabled={!canChange}
            value={colorOfPart(config, at)}
            swatches={colorSwatches(store.pages.get())}
            onChange={(color) =>
              setLive({ colors: partsOf(config).map((_, part) => (part === at ? color : colorOfPart(config, part))) })
            }
            onCommit={settle}
          />
        ))}
      </div>
      <Switch
        label={t('chart.legend', 'Legend')}
        disabled={!canChange}
        value={config.showLegend ?? true}
        onChange={(showLegend) => set({ showLegend })}
      />
      <Switch
        label={t('chart.values', 'Values')}
        disabled={!canChange}
        value={config.showValues ?? false}
        onChange={(showValues) => set({ showValues })}
      />
    </>
  )
}
