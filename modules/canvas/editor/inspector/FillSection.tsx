import { Minus, Plus } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import type { CanvasElement, ElementPatch, Paint } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { isGradient } from '~/modules/create/services/paint/cssGradients'
import { readTwoColors, twoColorGradient } from '~/modules/create/services/paint/twoColorGradient'
import { firstColor } from '~/modules/canvas/tools/brush'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { ElementColor } from './ElementColor'
import { GradientFields } from './GradientFields'
import { InspectorSection } from './InspectorSection'
import { PictureFillFields } from './PictureFillFields'
import { fitsKinds } from './sectionKinds'
import { usedColors } from './usedColors'
import { sharedValue, useElementChange } from './useElementChange'
import { useFillWithPicture } from './useFillWithPicture'

const quickColors = 7
const takesPicture = fitsKinds('pictureFill')
const noPicture: ElementPatch = { imageSrc: undefined, imageStorageKey: undefined, src: undefined }
const hasPicture = ({ imageSrc, imageStorageKey, src }: CanvasElement) => !!(imageSrc || imageStorageKey || src)
const hasFill = (element: CanvasElement) =>
  (!!element.fill && element.fill !== 'transparent') || (takesPicture([element]) && hasPicture(element))

type Kind = 'color' | 'gradient' | 'picture'

function kindOf(element: CanvasElement): Kind {
  if (takesPicture([element]) && hasPicture(element)) return 'picture'
  return isGradient(element.fill) ? 'gradient' : 'color'
}

export function FillSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { store, state } = useCanvasEditor().design
  const { canChange, change } = useElementChange(elements, { fill: '' })
  const choosePicture = useFillWithPicture(elements)
  const canTakePicture = takesPicture(elements)
  const paint = (next: (element: CanvasElement) => Paint) =>
    change((element) => ({ fill: next(element), ...(canTakePicture && hasPicture(element) && noPicture) }))
  const isFilled = elements.some(hasFill)
  const isText = elements.some(({ type }) => type === 'text')
  const kind = sharedValue(elements, kindOf)
  const fill = sharedValue(elements, (element) => element.fill)
  const colors = usedColors(store.pages.get()).slice(0, quickColors)
  const toggle = isFilled ? (
    <IconButton
      size="sm"
      icon={Minus}
      label={t('fill.remove', 'Remove fill')}
      onClick={() => paint(() => 'transparent')}
    />
  ) : (
    <IconButton
      size="sm"
      icon={Plus}
      label={t('fill.add', 'Add fill')}
      onClick={() => paint(() => colors[0] ?? firstColor(state.get()))}
    />
  )
  const choose = (next: Kind) => {
    if (next === 'picture') return choosePicture()
    paint((element) => {
      const ends = readTwoColors(element.fill)
      return next === 'color' ? ends.from : twoColorGradient(ends)
    })
  }
  return (
    <InspectorSection title={t('fill.title', 'Fill')} actions={canChange && !isText && toggle}>
      {isFilled && (
        <>
          <SegmentedRadioGroup
            hideLabel
            size="sm"
            label={t('fill.kind', 'Kind of fill')}
            disabled={!canChange}
            value={kind}
            options={[
              { value: 'color', label: t('fill.plain', 'Colour') },
              { value: 'gradient', label: t('fill.gradient', 'Gradient') },
              ...(canTakePicture ? [{ value: 'picture' as const, label: t('fill.picture', 'Picture') }] : []),
            ]}
            onChange={choose}
          />
          {kind === 'picture' && <PictureFillFields elements={elements} onChoose={choosePicture} />}
          {kind === 'gradient' && <GradientFields elements={elements} />}
          {(kind === 'color' || !kind) && (
            <ElementColor
              label={t('fill.color', 'Fill colour')}
              elements={elements}
              read={(element) => element.fill}
              write={(color) => ({ fill: color })}
            />
          )}
        </>
      )}
      {canChange && isFilled && kind === 'color' && (
        <div className="flex flex-wrap gap-1.5">
          {colors.map((color) => (
            <button
              key={color}
              type="button"
              aria-label={color}
              aria-pressed={fill === color}
              onClick={() => paint(() => color)}
              style={{ background: color }}
              className={classes(
                'touch-target relative size-6 rounded-full',
                fill === color ? 'ring-2 ring-primary ring-offset-2 ring-offset-card' : 'ring-1 ring-foreground/15',
              )}
            />
          ))}
        </div>
      )}
    </InspectorSection>
  )
}
