import { Check, Circle, Eraser, Minus, Paintbrush, Pentagon, Square, Star } from 'lucide-react'
import { applyFitting, leaveFitting } from '~/modules/photos/fitting/fittingCommands'
import { artworksOf } from '~/modules/photos/model/fitted'
import { shapeKinds } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useShapeNames } from '~/modules/photos/shapes/useShapeNames'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'

const icons = { rectangle: Square, ellipse: Circle, line: Minus, polygon: Pentagon, star: Star }

/** Phones have no other tool to go back to. */
export function DoneButton() {
  const { t } = useTranslation('common')
  const { tool } = usePhotoEditor()
  return (
    <span className="md:hidden">
      <IconButton icon={Check} label={t('done', 'Done')} onClick={() => tool.set('move')} />
    </span>
  )
}

/** Ends the fitting of a design, with it or without. */
export function FittingBar() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const open = useObservable(editor.fitting)
  if (!open) return <p className="px-2 text-sm">{t('fitting.select', 'Select what the design should lie on')}</p>
  return (
    <>
      <Button size="sm" variant="ghost" onClick={() => leaveFitting(editor)}>
        {t('common:cancel', 'Cancel')}
      </Button>
      <Button
        size="sm"
        variant="primary"
        disabled={artworksOf(open).length === 0}
        loading={false}
        onClick={() => applyFitting(editor)}
      >
        {t('apply', 'Apply')}
      </Button>
    </>
  )
}

/** Which shape is drawn next. */
export function ShapeBar() {
  const { t } = useTranslation('photos')
  const { shapeKind } = usePhotoEditor()
  const names = useShapeNames()
  const value = useObservable(shapeKind)
  return (
    <>
      <SegmentedRadioGroup
        size="sm"
        label={t('tool.shape', 'Shape')}
        hideLabel
        isIconsOnly
        value={value}
        onChange={shapeKind.set}
        options={shapeKinds.map((kind) => ({ value: kind, label: names[kind], icon: icons[kind] }))}
      />
      <DoneButton />
    </>
  )
}

/** The brush that paints on masks. */
export function MaskBar() {
  const { t } = useTranslation('photos')
  const { maskBrush, photo } = usePhotoEditor()
  const brush = useObservable(maskBrush)
  const hasChosen = useObservable(photo.chosen).size === 1
  if (!hasChosen) return <p className="px-2 text-sm">{t('mask.choose', 'Choose the layer to mask')}</p>
  const field = (key: 'size' | 'hardness' | 'opacity', label: string, scale: number, most: number) => (
    <div className={key === 'opacity' ? 'w-30' : 'w-24'}>
      <NumberField
        label={label}
        inset
        size="sm"
        min={1}
        max={most}
        decimals={0}
        unit={scale === 1 ? undefined : '%'}
        value={Math.round(brush[key] * scale)}
        onChange={(value) => value && maskBrush.set({ ...brush, [key]: Math.min(most, value) / scale })}
      />
    </div>
  )
  return (
    <>
      <SegmentedRadioGroup
        size="sm"
        label={t('mask.mode', 'What the brush does')}
        hideLabel
        isShortOnPhones
        value={brush.mode}
        onChange={(mode) => maskBrush.set({ ...brush, mode })}
        options={[
          { value: 'hide', label: t('hide', 'Hide'), icon: Eraser },
          { value: 'reveal', label: t('show', 'Show'), icon: Paintbrush },
        ]}
      />
      {field('size', t('effect.size', 'Size'), 1, 5000)}
      <span className="contents max-md:hidden">
        {field('hardness', t('mask.hardness', 'Edge'), 100, 100)}
        {field('opacity', t('effect.strength', 'Strength'), 100, 100)}
      </span>
      <DoneButton />
    </>
  )
}
