import { Minus, Plus } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement, Paint } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { isGradient } from '~/modules/create/services/paint/cssGradients'
import { readTwoColors, twoColorGradient } from '~/modules/create/services/paint/twoColorGradient'
import { firstColor } from '~/modules/canvas/tools/brush'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { ElementColor } from './ElementColor'
import { GradientFields } from './GradientFields'
import { InspectorSection } from './InspectorSection'
import { usedColors } from './usedColors'

const quickColors = 7
const hasFill = ({ fill }: CanvasElement) => !!fill && fill !== 'transparent'

export function FillSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { store, state } = design
  const fill = elements[0]?.fill
  const ids = () => changeableIds(design, elements, { fill: '' })
  const canChange = canChangeAny(design, elements, { fill: '' })
  const paint = (next: (element: CanvasElement) => Paint) =>
    design.run(updateElements(store, state.get().pageId, ids(), (element) => ({ fill: next(element) })))
  const isFilled = elements.some(hasFill)
  const isText = elements.some(({ type }) => type === 'text')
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
  return (
    <InspectorSection title={t('fill.title', 'Fill')} actions={canChange && !isText && toggle}>
      {isFilled && (
        <>
          <SegmentedRadioGroup
            hideLabel
            size="sm"
            label={t('fill.kind', 'Kind of fill')}
            disabled={!canChange}
            value={isGradient(fill) ? 'gradient' : 'color'}
            options={[
              { value: 'color', label: t('fill.plain', 'Colour') },
              { value: 'gradient', label: t('fill.gradient', 'Gradient') },
            ]}
            onChange={(kind) =>
              paint((element) => {
                const colors = readTwoColors(element.fill)
                return kind === 'color' ? colors.from : twoColorGradient(colors)
              })
            }
          />
          {isGradient(fill) ? (
            <GradientFields elements={elements} />
          ) : (
            <ElementColor
              label={t('fill.color', 'Fill colour')}
              elements={elements}
              read={(element) => element.fill}
              write={(color) => ({ fill: color })}
            />
          )}
        </>
      )}
      {canChange && isFilled && !isGradient(fill) && (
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
