import { useTranslation } from 'react-i18next'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement, ElementPatch, Shadow } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { Switch } from '~/shared/ui/Switch'
import { ElementColor } from './ElementColor'
import { ElementNumber } from './ElementNumber'
import { FadeFields } from './FadeFields'
import { InspectorSection } from './InspectorSection'
import { isShape } from '~/modules/canvas/document/shapePath'
import { PatternFields } from './PatternFields'

const shadowOf = ({ shadow }: CanvasElement): Shadow => shadow ?? {}

/** Larger things cast larger shadows. */
const firstShadow = ({ width = 100, height = 100 }: CanvasElement): Shadow => {
  const reach = Math.max(2, Math.round(Math.min(width, height) / 20))
  return { offsetX: 0, offsetY: reach, blur: reach * 2, spread: 0, color: '#121a2b4d' }
}

const canHaveCorners = ({ type }: CanvasElement) => ['rectangle', 'image', 'logo', 'video'].includes(type)
/** One number for all corners takes the place of their own. */
const evenCorners: ElementPatch = {
  borderRadiusTopLeft: undefined,
  borderRadiusTopRight: undefined,
  borderRadiusBottomRight: undefined,
  borderRadiusBottomLeft: undefined,
}

const canHaveOutline = ({ type }: CanvasElement) => ['rectangle', 'circle', 'svg-path', 'shape'].includes(type)

export function EffectsSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { pageId } = design.state.get()
  const hasShadow = elements.every((element) => shadowOf(element).enabled)
  const hasOutline = elements.every(({ stroke, strokeWidth }) => stroke && strokeWidth)
  const change = (field: 'shadow' | 'stroke', patch: (element: CanvasElement) => ElementPatch) =>
    design.run(updateElements(design.store, pageId, changeableIds(design, elements, { [field]: undefined }), patch))
  const shadowNumber = (label: string, field: 'offsetX' | 'offsetY' | 'blur', min?: number) => (
    <ElementNumber
      label={label}
      elements={elements}
      min={min}
      read={(element) => shadowOf(element)[field] ?? 0}
      write={(value, element) => ({ shadow: { ...shadowOf(element), [field]: value } })}
    />
  )
  return (
    <InspectorSection title={t('effects.title', 'Effects')}>
      <div className="grid grid-cols-2 gap-2">
        {elements.every(canHaveCorners) && (
          <ElementNumber
            label={t('effects.corners', 'Corners')}
            min={0}
            elements={elements}
            read={({ borderRadius = 0 }) => borderRadius}
            write={(borderRadius) => ({ ...evenCorners, borderRadius: borderRadius || undefined })}
          />
        )}
        <ElementNumber
          label={t('effects.softEdges', 'Soft edges')}
          min={0}
          elements={elements}
          read={({ softEdges = 0 }) => softEdges}
          write={(softEdges) => ({ softEdges: softEdges || undefined })}
        />
      </div>
      <Switch
        label={t('effects.shadow', 'Shadow')}
        value={hasShadow}
        disabled={!canChangeAny(design, elements, { shadow: undefined })}
        onChange={(enabled) =>
          change('shadow', (element) => ({ shadow: { ...firstShadow(element), ...shadowOf(element), enabled } }))
        }
      />
      {hasShadow && (
        <div className="grid grid-cols-2 gap-2">
          {shadowNumber('X', 'offsetX')}
          {shadowNumber('Y', 'offsetY')}
          {shadowNumber(t('effects.blur', 'Blur'), 'blur', 0)}
          <ElementColor
            label={t('effects.shadowColor', 'Shadow colour')}
            elements={elements}
            read={(element) => shadowOf(element).color}
            write={(color) => ({ shadow: { ...shadowOf(elements[0] ?? { id: '', type: 'rectangle' }), color } })}
          />
        </div>
      )}
      {elements.every(canHaveOutline) && (
        <Switch
          label={t('effects.outline', 'Outline')}
          value={hasOutline}
          disabled={!canChangeAny(design, elements, { stroke: undefined })}
          onChange={(isOn) =>
            change('stroke', ({ stroke, strokeWidth }) =>
              isOn ? { stroke: stroke ?? '#121a2b', strokeWidth: strokeWidth || 4 } : { strokeWidth: 0 },
            )
          }
        />
      )}
      {elements.every(canHaveOutline) && hasOutline && (
        <div className="grid grid-cols-2 gap-2">
          <ElementNumber
            label={t('effects.width', 'Width')}
            min={0}
            elements={elements}
            read={({ strokeWidth = 0 }) => strokeWidth}
            write={(strokeWidth) => ({ strokeWidth })}
          />
          <ElementColor
            label={t('effects.outlineColor', 'Outline colour')}
            elements={elements}
            read={({ stroke }) => stroke}
            write={(stroke) => ({ stroke })}
          />
        </div>
      )}
      <FadeFields elements={elements} />
      {elements.every(isShape) && <PatternFields elements={elements} />}
    </InspectorSection>
  )
}
