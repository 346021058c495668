import { lineUp, resizeTo } from '~/modules/photos/document/layerCommands'
import { isLocked } from '~/modules/photos/model/layerTree'
import type { LayerAutoLayout, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { useObservable } from '~/shared/editor/observable'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import { EffectSections } from './EffectSections'

const section = 'grid gap-2 border-b px-4 py-3'

function PlaceFields({ layer, isOff }: { layer: PhotoLayer; isOff: boolean }) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const set = (next: Partial<Box>) => {
    const { bounds } = layer
    const { width, height } = next
    // A side that is typed takes the other one along.
    const box = {
      ...bounds,
      ...next,
      ...(width && { height: Math.max(1, Math.round((bounds.height * width) / bounds.width)) }),
      ...(height && { width: Math.max(1, Math.round((bounds.width * height) / bounds.height)) }),
    }
    photo.runLive(resizeTo(photo.content.get(), layer.id, box), new Set([layer.id]))
  }
  const field = (side: keyof Box, label: string, mark: string) => (
    <NumberField
      label={label}
      mark={mark}
      inset
      size="sm"
      decimals={0}
      min={side === 'width' || side === 'height' ? 1 : undefined}
      disabled={isOff}
      value={Math.round(layer.bounds[side])}
      onChange={(value) => value !== null && set({ [side]: value })}
      onCommit={photo.settle}
    />
  )
  return (
    <div className="grid grid-cols-2 gap-2">
      {field('x', t('fromStart', 'Distance from the left'), 'X')}
      {field('y', t('fromTop', 'Distance from the top'), 'Y')}
      {field('width', t('width', 'Width'), t('widthMark', 'W'))}
      {field('height', t('height', 'Height'), t('heightMark', 'H'))}
    </div>
  )
}

function LineUpFields({ layer, isOff }: { layer: PhotoLayer; isOff: boolean }) {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const { autoLayout } = layer
  const set = (next: Partial<LayerAutoLayout> | null) => run(lineUp(photo.content.get(), layer.id, next))
  return (
    <div className={section}>
      <Switch
        label={t('lineUp', 'Line up members')}
        value={autoLayout?.enabled === true}
        disabled={isOff}
        onChange={(isOn) => set(isOn ? {} : null)}
      />
      {autoLayout?.enabled && (
        <div className="grid grid-cols-2 gap-2">
          <SegmentedRadioGroup
            size="sm"
            label={t('direction', 'Direction')}
            hideLabel
            disabled={isOff}
            value={autoLayout.direction}
            onChange={(direction) => set({ direction })}
            options={[
              { value: 'horizontal', label: t('row', 'Row') },
              { value: 'vertical', label: t('column', 'Column') },
            ]}
          />
          <NumberField
            label={t('gap', 'Gap')}
            inset
            size="sm"
            min={0}
            decimals={0}
            disabled={isOff}
            value={autoLayout.spacing}
            onChange={(spacing) =>
              spacing !== null && photo.runLive(lineUp(photo.content.get(), layer.id, { spacing }), new Set([layer.id]))
            }
            onCommit={photo.settle}
          />
        </div>
      )}
    </div>
  )
}

/** Of the chosen layer; without one, of the photo. */
export function LayerProperties() {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const { width, height, dpi, layers: all } = useObservable(photo.content)
  const layers = useChosenLayers()
  const [layer] = layers
  if (!layer)
    return (
      <dl className="grid grid-cols-[1fr_auto] gap-y-2 px-4 py-4 text-sm">
        <dt className="text-muted-foreground">{t('size', 'Size')}</dt>
        <dd className="tnum">
          <bdi>
            {width} × {height}
          </bdi>
        </dd>
        <dt className="text-muted-foreground">{t('resolution', 'Resolution')}</dt>
        <dd className="tnum">{t('dpi', '{{count}} dpi', { count: dpi })}</dd>
      </dl>
    )
  if (layers.length > 1)
    return (
      <p className="px-4 py-4 text-sm text-muted-foreground">
        {t('chosenLayers', '{{count}} layers selected', { count: layers.length })}
      </p>
    )
  const isOff = photo.isReadOnly || isLocked(all, layer.id)
  return (
    <>
      <div className={section}>
        <h2 className="truncate text-sm font-semibold">{layer.name}</h2>
        <PlaceFields layer={layer} isOff={isOff} />
      </div>
      {layer.type === 'group' && <LineUpFields layer={layer} isOff={isOff} />}
      <EffectSections layer={layer} isOff={isOff} />
    </>
  )
}
