import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { leadingColors } from '~/shared/brand/brandColors'
import { brandChartColors } from '~/shared/drawing/elements/chart/brandChartColors'
import { type ChartConfig, firstRows } from '~/shared/drawing/elements/chart/chartConfig'
import { ChartFields } from '~/shared/drawing/elements/chart/ChartFields'
import { drawChart } from '~/shared/drawing/elements/chart/drawChart'
import { insertImageBlock } from '~/modules/documents/schema/pictures/insertImageBlock'
import { type MadeFrom, readMadeFrom } from '~/modules/documents/schema/pictures/madeFrom'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { useChosenPicture } from './useChosenPicture'
import { useColorSwatches } from '~/modules/documents/ribbon/useColorSwatches'

const size = { width: 480, height: 300 }

/** A chart from a few typed numbers. One that is in the text already gets others. */
export function ChartDialog({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const picture = useChosenPicture(editor)
  const [before] = useState(() => {
    const made = readMadeFrom(picture.before?.madeFrom)
    return made?.kind === 'chart' ? made.chart : undefined
  })
  const { swatches } = useColorSwatches()
  const [made, setConfig] = useState<ChartConfig>(
    () => before ?? { kind: 'column', rows: firstRows(t('chart.series', 'Sales')), colors: [] },
  )
  // The brand may arrive after the dialog.
  const ofBrand = brandChartColors(leadingColors(swatches).map(({ value }) => value))
  const config = before || made.colors.length > 0 ? made : { ...made, colors: ofBrand }
  const { width, height } = size
  const drawn = drawChart(config, width, height, i18n.language)
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${drawn}</svg>`
  const src = `data:image/svg+xml,${encodeURIComponent(svg)}`
  /** What it shows, for those who hear it. */
  const alt = [config.title, ...config.rows.map((row) => row.filter(Boolean).join(' '))].filter(Boolean).join('; ')
  const save = () => {
    const made: MadeFrom = { kind: 'chart', chart: config }
    const changes = { src, alt, madeFrom: JSON.stringify(made) }
    if (before) picture.change(changes)
    else insertImageBlock(editor, { ...changes, ...size })
    onClose()
  }
  return (
    <Dialog
      title={t('chart.title', 'Chart')}
      size="lg"
      onClose={onClose}
      action={{ label: t('drawDialog.save', 'Insert into the text'), onClick: save }}
    >
      <div className="grid gap-6 sm:grid-cols-[240px_1fr]">
        <div className="grid content-start gap-3">
          <TextField
            hideLabel
            size="sm"
            label={t('chart.name', 'Chart title')}
            placeholder={t('chart.name', 'Chart title')}
            value={config.title ?? ''}
            onChange={(title) => setConfig({ ...config, title })}
          />
          <ChartFields config={config} onChange={(part) => setConfig({ ...config, ...part })} swatches={swatches} />
        </div>
        <img src={src} alt={alt} className="w-full self-start rounded-md border bg-white p-3" />
      </div>
    </Dialog>
  )
}
