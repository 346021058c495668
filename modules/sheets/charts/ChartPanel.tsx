/*
 * Edits the chosen chart in the side panel. `ChartPanel` looks the chart up by its id after each
 * change of the book and hands it to `ChartFields`, whose controls write through `changeChart`.
 * The fields read their settings from the chart itself, so a change made elsewhere shows here as
 * well; only the title has a draft of its own. In a read-only book just the title or the name of
 * the range is shown.
 */
import { ChartArea, ChartBar, ChartColumn, ChartLine, ChartPie, type LucideIcon, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { rangeName } from '~/modules/sheets/model/address'
import { chartsOf } from '~/modules/sheets/model/openSheet'
import type { SheetChart, SheetChartKind } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { RangeField } from '~/modules/sheets/side/RangeField'
import { SideRow } from '~/modules/sheets/side/SideRow'
import { SideSection } from '~/modules/sheets/side/SideSection'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { ChartColorSwatches } from './ChartColorSwatches'
import { changeChart, removeChart } from './chartCommands'
import { type LegendPlace, legendPlaces } from './legendLayout'
import { chartPalette } from './renderChartSvg'

/**
 * The order of the keys is the order of the buttons, as the options are made from its entries. The
 * `Record` type demands an icon for each kind.
 */
const icons: Record<SheetChartKind, LucideIcon> = {
  column: ChartColumn,
  bar: ChartBar,
  line: ChartLine,
  area: ChartArea,
  donut: ChartPie,
}

/**
 * Typing alters only the draft. Leaving the field or pressing Enter writes it, so a new title is
 * one change of the book and not one for each letter.
 */
function TitleField({ chart }: { chart: SheetChart }) {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  const [title, setTitle] = useState(chart.title ?? '')
  const keep = () => {
    // An unchanged title writes nothing, so leaving the field after Enter does not store it twice.
    // An emptied one is passed as `undefined`, the same as a chart that never had a title.
    if (title !== (chart.title ?? '')) changeChart(book, chart, { title: title || undefined })
  }
  return (
    <TextField
      hideLabel
      inset
      prefix={t('chart.title', 'Title')}
      label={t('chart.title', 'Title')}
      value={title}
      onChange={setTitle}
      maxLength={200}
      size="sm"
      onBlur={keep}
      onKeyDown={(event) => event.key === 'Enter' && keep()}
    />
  )
}

function ChartFields({ chart }: { chart: SheetChart }) {
  const { t } = useTranslation('sheets')
  const { book, project, side, focusGrid } = useSheetEditor()
  const { data: swatches } = useBrandSwatches(project.workspace_id)
  // The changes are spread over the chart, so a setting given as `undefined` replaces the old
  // value. The controls use this to go back to a default: a legend of 'none' or values switched on
  // are passed as `undefined`, not as a value of their own.
  const change = (changes: Partial<SheetChart>) => changeChart(book, chart, changes)
  const kinds: Record<SheetChartKind, string> = {
    column: t('editor:chart.column', 'Columns'),
    bar: t('editor:chart.bar', 'Bars'),
    line: t('editor:chart.line', 'Line'),
    area: t('editor:chart.area', 'Area'),
    donut: t('editor:chart.donut', 'Ring'),
  }
  const legends: Record<LegendPlace, string> = {
    none: t('chartEditor.none', 'None'),
    top: t('chart.above', 'Above'),
    bottom: t('chart.below', 'Below'),
    left: t('chart.before', 'Before'),
    right: t('chart.after', 'After'),
  }
  // `RangeField` has the range's name as its key, so it is built anew when the range changes, by
  // undo for example. The picker's interim colours are dropped here, which leaves one write for
  // the colour that is committed. A ring has no grid lines, so their switch is left out for it.
  return (
    <>
      <SideSection title={t('chart.kind', 'Kind')}>
        <SegmentedRadioGroup
          hideLabel
          isIconsOnly
          label={t('chart.kind', 'Kind')}
          value={chart.kind}
          onChange={(kind) => change({ kind })}
          options={Object.entries(icons).map(([value, icon]) => ({
            value: value as SheetChartKind,
            icon,
            label: kinds[value as SheetChartKind],
          }))}
        />
      </SideSection>
      <SideSection title={t('chart.data', 'Data')}>
        <RangeField
          key={rangeName(chart.range)}
          label={t('chart.range', 'Range')}
          value={chart.range}
          onChange={(range) => change({ range })}
        />
      </SideSection>
      <SideSection title={t('ground', 'Color')}>
        <ChartColorSwatches
          value={chart.color ?? chartPalette[0]}
          swatches={swatches}
          onLive={() => undefined}
          onChange={(color) => change({ color: color?.toUpperCase() })}
        />
      </SideSection>
      <SideSection title={t('chart.labels', 'Labels')}>
        <TitleField chart={chart} />
        <SideRow label={t('chart.legend', 'Legend')}>
          <Select
            hideLabel
            inset
            size="sm"
            label={t('chart.legend', 'Legend')}
            value={chart.legend ?? 'none'}
            onChange={(legend) => change({ legend: legend === 'none' ? undefined : legend })}
            options={legendPlaces.map((value) => ({ value, label: legends[value] }))}
          />
        </SideRow>
        <Switch
          label={t('chart.values', 'Values')}
          value={!chart.hidesValues}
          onChange={(isOn) => change({ hidesValues: !isOn || undefined })}
        />
        {chart.kind !== 'donut' && (
          <Switch
            label={t('chart.lines', 'Grid lines')}
            value={!chart.hidesLines}
            onChange={(isOn) => change({ hidesLines: !isOn || undefined })}
          />
        )}
      </SideSection>
      <div className="px-4 py-3">
        <Button
          variant="ghost"
          icon={Trash2}
          onClick={() => {
            // The panel closes only when the book took the removal.
            if (removeChart(book, chart)) side.set(undefined)
            // The button goes away with the panel, so the focus is handed to the grid.
            focusGrid()
          }}
        >
          {t('chart.remove', 'Delete chart')}
        </Button>
      </div>
    </>
  )
}

/** Everything that can be set of the chosen chart. */
export function ChartPanel({ id }: { id: string }) {
  const { book, side } = useSheetEditor()
  // The result is not needed: it makes the lookup below run again when the book changes.
  useObservable(book.changed)
  // Only the open sheet is searched, so a chart of another sheet counts as gone.
  const chart = chartsOf(book.sheet()).find((one) => one.id === id)
  // As a boolean it lets the effect run when the chart comes or goes, not at each edit of it.
  const isThere = chart !== undefined
  // It may go by undo, by a colleague, or with its sheet.
  useEffect(() => {
    // Done in an effect because `side` is shared: other components that watch it must not be
    // updated in the middle of this render.
    if (!isThere) side.set(undefined)
  }, [isThere, side])
  // There is one render without a chart before the effect has cleared `side`.
  if (!chart) return null
  return book.isReadOnly ? (
    <p className="p-4 text-sm">{chart.title || rangeName(chart.range)}</p>
  ) : (
    <ChartFields chart={chart} />
  )
}
