import { useTranslation } from 'react-i18next'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { readTwoColors, twoColorGradient } from '~/modules/create/services/paint/twoColorGradient'
import { Button } from '~/shared/ui/Button'
import { ElementColor } from './ElementColor'
import { ElementNumber } from './ElementNumber'

/** From one colour to another. A gradient with more of them keeps them until one is changed here. */
export function GradientFields({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const gradientOf = (element: CanvasElement | undefined) => readTwoColors(element?.fill)
  const ids = () => changeableIds(design, elements, { fill: '' })
  const turnAround = () =>
    design.run(
      updateElements(design.store, design.state.get().pageId, ids(), (element) => {
        const { from, to, angle } = gradientOf(element)
        return { fill: twoColorGradient({ from: to, to: from, angle }) }
      }),
    )
  return (
    <>
      {(['from', 'to'] as const).map((end) => (
        <ElementColor
          key={end}
          label={end === 'from' ? t('fill.from', 'First colour') : t('fill.to', 'Last colour')}
          elements={elements}
          read={(element) => gradientOf(element)[end]}
          write={(color, element) => ({ fill: twoColorGradient({ ...gradientOf(element), [end]: color }) })}
        />
      ))}
      <div className="grid grid-cols-2 gap-2">
        <ElementNumber
          label="∠"
          unit="°"
          decimals={0}
          elements={elements}
          read={(element) => gradientOf(element).angle}
          write={(angle, element) => ({ fill: twoColorGradient({ ...gradientOf(element), angle }) })}
        />
        <Button size="sm" variant="soft" disabled={!canChangeAny(design, elements, { fill: '' })} onClick={turnAround}>
          {t('fill.turnAround', 'Swap colours')}
        </Button>
      </div>
    </>
  )
}
