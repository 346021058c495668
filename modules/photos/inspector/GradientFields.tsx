import { hexOf } from '~/modules/photos/model/layerColors'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { angleOfLine, lineForKind, turnLine } from './gradientLine'
import type { SetEffect } from './EffectSections'

const byte = (value: number) => Math.round(value).toString(16).padStart(2, '0')

/** The two ends of a gradient, and how it runs. */
export function GradientFields({ layer, isOff, set }: { layer: PhotoLayer; isOff: boolean; set: SetEffect }) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const { data: swatches } = useBrandSwatches(photo.workspaceId)
  const gradient = layer.effects?.gradientOverlay
  if (!gradient) return null
  const { stops, gradientType, x1, y1, x2, y2 } = gradient
  const kind = gradientType === 'radial' ? 'radial' : 'linear'
  const line = { x1, y1, x2, y2 }
  const end = (at: number, label: string) => {
    const stop = stops.at(at) ?? { offset: 0, r: 0, g: 0, b: 0 }
    const { r, g, b, a = 1 } = stop
    return (
      <ColorPicker
        label={label}
        hideLabel
        size="sm"
        withOpacity
        swatches={swatches}
        disabled={isOff}
        value={`${hexOf([r, g, b])}${a < 1 ? byte(a * 255) : ''}`}
        onChange={(color) => {
          const [red = 0, green = 0, blue = 0, opacity = 255] = [1, 3, 5, 7].map((place) =>
            color.length > place ? Number.parseInt(color.slice(place, place + 2), 16) : undefined,
          )
          const next = { ...stop, r: red, g: green, b: blue, a: opacity / 255 }
          set({ stops: stops.map((one) => (one === stop ? next : one)) }, true)
        }}
        onCommit={photo.settle}
      />
    )
  }
  return (
    <div className="grid grid-cols-2 gap-2 pb-1">
      {end(0, t('gradient.from', 'First color'))}
      {end(-1, t('gradient.to', 'Last color'))}
      <SegmentedRadioGroup
        size="sm"
        label={t('gradient.kind', 'Kind of gradient')}
        hideLabel
        disabled={isOff}
        value={kind}
        onChange={(next) => set({ gradientType: next, ...lineForKind(line, kind, next) })}
        options={[
          { value: 'linear', label: t('gradient.linear', 'Linear') },
          { value: 'radial', label: t('gradient.radial', 'Radial') },
        ]}
      />
      {kind === 'linear' && (
        <NumberField
          label={t('effect.angle', 'Angle')}
          inset
          size="sm"
          unit="°"
          min={-180}
          max={180}
          decimals={0}
          disabled={isOff}
          value={angleOfLine(line, layer.bounds)}
          onChange={(angle) => angle !== null && set(turnLine(line, layer.bounds, angle), true)}
          onCommit={photo.settle}
        />
      )}
    </div>
  )
}
