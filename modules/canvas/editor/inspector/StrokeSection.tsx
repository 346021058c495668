import { Minus, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ValueMenu } from '~/modules/canvas/values/ValueMenu'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { IconButton } from '~/shared/ui/IconButton'
import { ElementColor } from './ElementColor'
import { ElementNumber } from './ElementNumber'
import { InspectorSection } from './InspectorSection'
import { sharedValue, useElementChange } from './useElementChange'
import { WidthScrubHandle } from './WidthScrubHandle'

const firstStroke = { stroke: '#121a2b', strokeWidth: 4 }
const hasStroke = ({ stroke, strokeWidth }: CanvasElement) => !!stroke && !!strokeWidth

/** The line around a shape. */
export function StrokeSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { canChange, change, changeLive, settle } = useElementChange(elements, { stroke: undefined })
  const isOn = elements.some(hasStroke)
  const button = isOn ? (
    <IconButton
      size="sm"
      icon={Minus}
      label={t('effects.removeOutline', 'Remove outline')}
      onClick={() => change({ strokeWidth: 0 })}
    />
  ) : (
    <IconButton
      size="sm"
      icon={Plus}
      label={t('effects.addOutline', 'Add outline')}
      onClick={() =>
        change(({ stroke = firstStroke.stroke, strokeWidth }) => ({
          stroke,
          strokeWidth: strokeWidth || firstStroke.strokeWidth,
        }))
      }
    />
  )
  return (
    <InspectorSection
      title={t('effects.outline', 'Outline')}
      actions={
        canChange && (
          <>
            {isOn && <ValueMenu elements={elements} slot="stroke" />}
            {button}
          </>
        )
      }
    >
      {isOn && (
        <>
          <ElementColor
            label={t('effects.outlineColor', 'Outline color')}
            elements={elements}
            read={({ stroke }) => stroke}
            write={(stroke) => ({ stroke })}
          />
          <div className="flex items-center gap-1">
            <div className="min-w-0 flex-1">
              <ElementNumber
                label={t('effects.width', 'Width')}
                min={0}
                elements={elements}
                read={({ strokeWidth = 0 }) => strokeWidth}
                write={(strokeWidth) => ({ strokeWidth })}
              />
            </div>
            <WidthScrubHandle
              value={sharedValue(elements, ({ strokeWidth = 0 }) => strokeWidth) ?? elements[0]?.strokeWidth ?? 0}
              // A width of nothing would take the handle away from under the pointer.
              min={1}
              disabled={!canChange}
              onChange={(strokeWidth) => changeLive({ strokeWidth })}
              onCommit={settle}
            />
          </div>
        </>
      )}
    </InspectorSection>
  )
}
