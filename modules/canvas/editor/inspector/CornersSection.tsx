import { Link2, Unlink2 } from 'lucide-react'
import { useState } from 'react'
import { ValueMenu } from '~/modules/canvas/values/ValueMenu'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { cornersOf, evenCorners } from '~/shared/drawing/paint/corners'
import { IconButton } from '~/shared/ui/IconButton'
import { ElementNumber } from './ElementNumber'
import { InspectorSection } from './InspectorSection'
import { useElementChange } from './useElementChange'

const corners = [
  'borderRadiusTopLeft',
  'borderRadiusTopRight',
  'borderRadiusBottomLeft',
  'borderRadiusBottomRight',
] as const
type Corner = (typeof corners)[number]

const isUneven = (element: CanvasElement) => new Set(cornersOf(element)).size > 1

/** How round the corners are, all of them or each for itself. */
export function CornersSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { canChange, change } = useElementChange(elements, { borderRadius: undefined })
  const [wantsEach, setWantsEach] = useState(false)
  const isEach = wantsEach || elements.some(isUneven)
  const names: Record<Corner, [mark: string, label: string]> = {
    borderRadiusTopLeft: ['◜', t('corners.topLeft', 'Top left corner')],
    borderRadiusTopRight: ['◝', t('corners.topRight', 'Top right corner')],
    borderRadiusBottomLeft: ['◟', t('corners.bottomLeft', 'Bottom left corner')],
    borderRadiusBottomRight: ['◞', t('corners.bottomRight', 'Bottom right corner')],
  }
  const toggle = () => {
    if (elements.some(isUneven)) change((element) => evenCorners(cornersOf(element)[0]))
    setWantsEach(!isEach)
  }
  return (
    <InspectorSection
      title={t('corners.title', 'Corner radius')}
      actions={
        canChange && (
          <>
            <ValueMenu elements={elements} slot="corners" />
            <IconButton
              size="sm"
              icon={isEach ? Unlink2 : Link2}
              label={
                isEach ? t('corners.together', 'Same for all corners') : t('corners.each', 'Each corner by itself')
              }
              aria-pressed={isEach}
              onClick={toggle}
            />
          </>
        )
      }
    >
      <div className="grid grid-cols-2 gap-2">
        {isEach ? (
          corners.map((corner) => (
            <ElementNumber
              key={corner}
              label={names[corner][1]}
              mark={names[corner][0]}
              min={0}
              elements={elements}
              read={(element) => element[corner] ?? element.borderRadius ?? 0}
              write={(radius) => ({ [corner]: radius })}
            />
          ))
        ) : (
          <ElementNumber
            label={t('effects.corners', 'Corners')}
            min={0}
            elements={elements}
            read={({ borderRadius = 0 }) => borderRadius}
            write={evenCorners}
          />
        )}
      </div>
    </InspectorSection>
  )
}
