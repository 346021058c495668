import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { adjustmentStyle } from '~/shared/drawing/paint/adjustments'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { filterPresets, isPresetOn, shortName, withPreset } from './filterPresets'

type Props = {
  element: CanvasElement
  onChange: (patch: ElementPatch) => void
  disabled?: boolean
  /** Fewer in a row, and larger. */
  beginner?: boolean
}

/** Looks for a photo, each shown on the photo itself. */
export function FilterPresetsPanel({ element, onChange, disabled = false, beginner = false }: Props) {
  const { t } = useTranslation('editor')
  const { imageSrc, imageFilters } = element
  const title = t('filterPresetsPanel.presets', 'Presets')
  return (
    <fieldset>
      <legend className="pb-1.5 text-xs text-muted-foreground">{title}</legend>
      <div className={classes('grid', beginner ? 'grid-cols-4 gap-2' : 'grid-cols-5 gap-1.5')}>
        {filterPresets.map((preset) => {
          const name = t(preset.name.key, preset.name.english)
          const isOn = isPresetOn(imageFilters, preset)
          return (
            <button
              key={preset.name.key}
              type="button"
              title={name}
              aria-label={name}
              aria-pressed={isOn}
              disabled={disabled}
              onClick={() => onChange({ imageFilters: withPreset(preset) })}
              className={classes(
                'grid gap-1 rounded-md text-center disabled:opacity-50',
                beginner ? 'text-xs' : 'text-2xs',
                isOn ? 'font-medium text-primary-text' : 'text-muted-foreground hover:text-foreground',
              )}
            >
              <span
                className={classes(
                  'aspect-square overflow-hidden rounded-md bg-muted',
                  isOn && 'ring-2 ring-primary ring-offset-1 ring-offset-card',
                )}
              >
                {imageSrc && (
                  <img
                    src={resolveMediaSrc(imageSrc)}
                    alt=""
                    className="size-full object-cover"
                    style={adjustmentStyle(withPreset(preset), undefined)}
                  />
                )}
              </span>
              {shortName(name)}
            </button>
          )
        })}
      </div>
    </fieldset>
  )
}
