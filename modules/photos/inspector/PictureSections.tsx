/*
 * Draws the inspector sections for one photo layer's crop, corner distortion and mask. Each
 * handler reads photo.content at the moment it fires, builds a change from it with a command, and
 * passes that to run, or to photo.runLive while a number is still being altered, with photo.settle
 * called on commit. The layer is not mutated here: the sections read the layer prop and the
 * editor's observables, and send changes back through the editor.
 */
import { Trash2 } from 'lucide-react'
import { resetCrop } from '~/modules/photos/crop/cropCommands'
import { canDistort, straighten } from '~/modules/photos/document/distort'
import { changeChosen } from '~/modules/photos/document/layerCommands'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Switch } from '~/shared/ui/Switch'
import { section, sectionHeading } from './section'

type Props = { layer: PhotoLayer; isOff: boolean }

/** What was cut off a layer is still there. */
export function CropSection({ layer, isOff }: Props) {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  // Without originalBounds there is no crop to reset, so nothing is drawn. The hooks stay above
  // this return because React needs them called in the same order on each render.
  if (!layer.originalBounds) return null
  return (
    <div data-section="crop" className={section}>
      <div className="flex items-center justify-between gap-2">
        <h2 className={sectionHeading}>{t('cropped', 'Cropped')}</h2>
        <Button
          size="sm"
          variant="secondary"
          disabled={isOff}
          onClick={() => run(resetCrop(photo.content.get(), layer.id))}
        >
          {t('crop.reset', 'Reset crop')}
        </Button>
      </div>
    </div>
  )
}

/** Lets the corners of a layer be drawn apart, and brings them back. */
export function DistortSection({ layer, isOff }: Props) {
  const { t } = useTranslation('photos')
  const { photo, run, isDistorting, tool } = usePhotoEditor()
  // Stored warpCorners count as on even when isDistorting is false, so a layer distorted earlier
  // still shows the switch on and can be straightened from here.
  const isOn = useObservable(isDistorting) || layer.warpCorners !== undefined
  if (!canDistort(layer)) return null
  return (
    <div className={section}>
      <div className="flex min-h-7 items-center gap-2">
        <span className="flex-1">
          <Switch
            label={t('distort.title', 'Drag the corners')}
            disabled={isOff}
            value={isOn}
            onChange={(next) => {
              // The flag is set in both directions, and the move tool is chosen whether distorting
              // begins or ends.
              isDistorting.set(next)
              tool.set('move')
              // Turning the switch off must also remove stored corners, or isOn would stay true
              // through warpCorners. With no corners stored there is nothing to straighten, so no
              // change is run.
              if (!next && layer.warpCorners) run(straighten(photo.content.get(), layer.id))
            }}
          />
        </span>
      </div>
    </div>
  )
}

/** A mask hides parts of a layer, and nothing of it is lost. */
export function MaskSection({ layer, isOff }: Props) {
  const { t } = useTranslation('photos')
  const { photo, run, tool } = usePhotoEditor()
  // A mask counts as present only when it has a src. Otherwise the paint button is offered, which
  // merely switches to the mask tool and leaves the layer as it is.
  const mask = layer.psdLayerMask
  const label = text('photos:step.mask', 'Mask')
  const ids = new Set([layer.id])
  // Replaces the mask as a whole, so callers spread the old one first to keep its other settings,
  // as in { ...mask, enabled }. Passing undefined removes the mask.
  const changed = (next: PhotoLayer['psdLayerMask']) =>
    changeChosen(photo.content.get(), ids, label, (one) => ({ ...one, psdLayerMask: next }))
  // Density is stored from 0 to 255 but shown in percent: 102 / 2.55 shows 40, and 40 * 2.55 goes
  // back as 102. A missing density reads as 255, so 100%, and a missing feather as 0. A null from
  // either field is ignored, which keeps the last value.
  return (
    <div data-section="mask" className={section}>
      <div className="flex items-center gap-2">
        <h2 className={`${sectionHeading} flex-1`}>{t('tool.mask', 'Mask')}</h2>
        {mask?.src ? (
          <>
            <Switch
              label={t('tool.mask', 'Mask')}
              hideLabel
              disabled={isOff}
              value={mask.enabled}
              onChange={(enabled) => run(changed({ ...mask, enabled }))}
            />
            <IconButton
              size="sm"
              icon={Trash2}
              label={t('mask.remove', 'Remove mask')}
              disabled={isOff}
              onClick={() => run(changed(undefined))}
            />
          </>
        ) : (
          <Button size="sm" variant="secondary" disabled={isOff} onClick={() => tool.set('mask')}>
            {t('mask.paint', 'Paint a mask')}
          </Button>
        )}
      </div>
      {mask?.src && mask.enabled && (
        <div className="grid grid-cols-2 gap-2">
          <NumberField
            label={t('mask.feather', 'Soft edge')}
            inset
            size="sm"
            min={0}
            max={1000}
            decimals={0}
            disabled={isOff}
            value={mask.feather ?? 0}
            onChange={(feather) => feather !== null && photo.runLive(changed({ ...mask, feather }), ids)}
            onCommit={photo.settle}
          />
          <NumberField
            label={t('mask.density', 'Density')}
            inset
            size="sm"
            unit="%"
            min={0}
            max={100}
            decimals={0}
            disabled={isOff}
            value={Math.round((mask.density ?? 255) / 2.55)}
            onChange={(share) =>
              share !== null && photo.runLive(changed({ ...mask, density: Math.round(share * 2.55) }), ids)
            }
            onCommit={photo.settle}
          />
        </div>
      )}
    </div>
  )
}
