import { Suspense } from 'react'
import { isAdjustmentKind } from '~/modules/photos/model/adjustments'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { changeChosen, lineUp, resizeTo } from '~/modules/photos/document/layerCommands'
import { isLocked, turnLayer } from '~/modules/photos/model/layerTree'
import { middleOf } from '~/modules/photos/model/turned'
import type { LayerAutoLayout, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { setTextWidth } from '~/modules/photos/text/textCommands'
import { text } from '~/packages/core/text'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { useObservable } from '~/shared/editor/observable'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { EffectSections } from './EffectSections'
import { GridFields } from './GridFields'
import { layerTypeBadge, type TypeBadge } from './layerTypeBadge'
import { CropSection, DistortSection, MaskSection } from './PictureSections'
import { section } from './section'
import { ShapeFields } from './ShapeFields'
import { TextFields } from './TextFields'

const AdjustmentDetails = lazyPart(() =>
  import('~/modules/photos/adjust/AdjustmentDetails').then((file) => file.AdjustmentDetails),
)

const FittedSection = lazyPart(() =>
  import('~/modules/photos/fitting/FittedSection').then((file) => file.FittedSection),
)

const ToolPanel = lazyPart(() => import('~/modules/photos/tools/ToolPanel').then((file) => file.ToolPanel))

function PlaceFields({ layer, isOff }: { layer: PhotoLayer; isOff: boolean }) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const turnTo = (degrees: number) => {
    const label = text('photos:step.rotate', 'Rotate')
    const by = degrees - (layer.rotation ?? 0)
    const ids = new Set([layer.id])
    photo.runLive(
      changeChosen(photo.content.get(), ids, label, (one) => turnLayer(one, middleOf(one.bounds), by)),
      ids,
    )
  }
  const set = (next: Partial<Box>) => {
    const { bounds } = layer
    // The lines of a text wrap at a width of its own.
    if (layer.textData && !layer.warpCorners && next.width) {
      photo.runLive(setTextWidth(photo.content.get(), layer.id, { ...bounds, ...next }), new Set([layer.id]))
      return
    }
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
      {!layer.children && (
        <NumberField
          label={t('effect.angle', 'Angle')}
          inset
          size="sm"
          unit="°"
          min={-180}
          max={180}
          decimals={1}
          disabled={isOff}
          value={Math.round((layer.rotation ?? 0) * 10) / 10}
          onChange={(value) => value !== null && turnTo(value)}
          onCommit={photo.settle}
        />
      )}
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

/** The tool in hand comes first, then what it works on. */
export const LayerProperties = () => (
  <>
    <ToolOptions />
    <ChosenProperties />
  </>
)

function ToolOptions() {
  const { photo } = usePhotoEditor()
  return photo.isReadOnly ? null : (
    <Suspense>
      <ToolPanel />
    </Suspense>
  )
}

/** Of the chosen layer; without one, of the photo. */
function ChosenProperties() {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const { width, height, dpi, layers: all } = useObservable(photo.content)
  const layers = useChosenLayers()
  const [layer] = layers
  if (!layer)
    return (
      <>
        <dl className="grid grid-cols-[1fr_auto] gap-y-2 border-b px-4 py-4 text-sm">
          <dt className="text-muted-foreground">{t('size', 'Size')}</dt>
          <dd className="tnum">
            <bdi>
              {width} × {height}
            </bdi>
          </dd>
          <dt className="text-muted-foreground">{t('resolution', 'Resolution')}</dt>
          <dd className="tnum">{t('dpi', '{{count}} dpi', { count: dpi })}</dd>
        </dl>
        <GridFields />
      </>
    )
  if (layers.length > 1)
    return (
      <p className="px-4 py-4 text-sm text-muted-foreground">
        {t('chosenLayers', '{{count}} layers selected', { count: layers.length })}
      </p>
    )
  const isOff = photo.isReadOnly || isLocked(all, layer.id)
  const badge = layerTypeBadge(layer)
  const { textData, type, adjustmentType: kind } = layer
  const isAdjustment = type === 'adjustment-layer'
  return (
    <>
      <div className={section}>
        <div className="flex items-center gap-2">
          <TypeMark badge={badge} />
          <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{layer.name}</h2>
        </div>
        {!isAdjustment && <PlaceFields layer={layer} isOff={isOff} />}
      </div>
      {isAdjustmentKind(kind) && isAdjustment && (
        <div className="border-b pt-2">
          <Suspense>
            <AdjustmentDetails key={layer.id} kind={kind} layer={layer} name={layer.name} />
          </Suspense>
        </div>
      )}
      {textData && <TextFields layer={layer} textData={textData} isOff={isOff} />}
      {layer.fitted && (
        <Suspense>
          <FittedSection key={layer.id} layer={layer} fitted={layer.fitted} isOff={isOff} />
        </Suspense>
      )}
      <ShapeFields layer={layer} isOff={isOff} />
      {type === 'group' && <LineUpFields layer={layer} isOff={isOff} />}
      <CropSection layer={layer} isOff={isOff} />
      <DistortSection layer={layer} isOff={isOff} />
      <MaskSection key={layer.id} layer={layer} isOff={isOff} />
      {!isAdjustment && (
        <div data-section="effects">
          <EffectSections layer={layer} isOff={isOff} />
        </div>
      )}
    </>
  )
}

function TypeMark({ badge: { label, icon: Icon, tone } }: { badge: TypeBadge }) {
  const { t } = useTranslation('photos')
  return (
    <span
      className={classes(
        'flex h-5 shrink-0 items-center gap-1 rounded-xs px-1.5 text-2xs font-medium',
        toneClasses[tone].soft,
      )}
    >
      <Icon size={12} aria-hidden />
      {t(label.key, label.english)}
    </span>
  )
}
