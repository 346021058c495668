import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ChartConfig } from '~/shared/drawing/elements/chart/chartConfig'
import { ChartFields } from '~/shared/drawing/elements/chart/ChartFields'
import { withChart } from '~/shared/drawing/elements/chart/withChart'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { InspectorSection } from './InspectorSection'
import { useAskedCell } from './useAskedCell'
import { useElementChange } from './useElementChange'
import { useDesignSwatches } from './useDesignSwatches'

export function ChartSection({ elements: [element] }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('common')
  if (!element) return null
  return (
    <InspectorSection title={t('chartEditor.chart', 'Chart')}>
      {element.chartConfig ? (
        <ChartElementFields element={element} config={element.chartConfig} />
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

function ChartElementFields({ element, config }: { element: CanvasElement; config: ChartConfig }) {
  const swatches = useDesignSwatches()
  const { canChange, change, changeLive, settle } = useElementChange([element], { chartConfig: undefined })
  const look = useElementChange([element], { chartConfig: undefined, fill: undefined })
  useDrawnToSize(element, config)
  return (
    <ChartFields
      config={config}
      onChange={(part) => change((now) => withChart(now, { ...config, ...part }))}
      onLive={(part) => changeLive((now) => withChart(now, { ...config, ...part }))}
      onCommit={settle}
      swatches={swatches}
      disabled={!canChange}
      hasFixedColors={!look.canChange}
      {...useAskedCell()}
    />
  )
}
