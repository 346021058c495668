import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { type GridSettings, gridSizes } from '~/modules/videos/stage/grid'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'

/** What helps to place things: it is no part of the film. */
export function GridFields() {
  const { t } = useTranslation('videos')
  const { grid } = useFilmEditor()
  const settings = useObservable(grid)
  const change = (changes: Partial<GridSettings>) => grid.set({ ...settings, ...changes })
  return (
    <>
      <Switch
        label={t('grid.guides', 'Guides at the middle and the edges')}
        value={settings.showGuides}
        onChange={(showGuides) => change({ showGuides })}
      />
      <Switch label={t('film.grid', 'Grid')} value={settings.enabled} onChange={(enabled) => change({ enabled })} />
      {settings.enabled && (
        <>
          <Switch
            label={t('grid.catch', 'Snap to the grid')}
            value={settings.snapEnabled}
            onChange={(snapEnabled) => change({ snapEnabled })}
          />
          <div className="grid grid-cols-2 gap-2">
            <Select
              label={t('grid.size', 'Distance')}
              value={String(settings.size)}
              options={gridSizes.map((size) => ({ value: String(size), label: `${size}%` }))}
              onChange={(size) => change({ size: Number(size) })}
            />
            <Select
              label={t('grid.kind', 'Kind')}
              value={settings.gridType}
              options={[
                { value: 'lines', label: t('grid.lines', 'Lines') },
                { value: 'dots', label: t('grid.dots', 'Dots') },
              ]}
              onChange={(gridType) => change({ gridType })}
            />
          </div>
          <Slider
            size="sm"
            label={t('place.opacity', 'Opacity')}
            unit="%"
            min={10}
            value={settings.gridOpacity}
            onChange={(gridOpacity) => change({ gridOpacity })}
          />
        </>
      )}
    </>
  )
}
