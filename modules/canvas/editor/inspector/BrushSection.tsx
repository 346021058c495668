import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor, useEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { brushOf } from '~/modules/canvas/tools/brush'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import { InspectorSection } from './InspectorSection'
import { useDesignSwatches } from './useDesignSwatches'

/** The look of the lines that are drawn next. */
export function BrushSection() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const swatches = useDesignSwatches()
  // The brush is a part of it.
  useEditorState()
  const { strokeWidth, strokeColor } = brushOf(design)
  return (
    <InspectorSection title={t('brush.title', 'Next line')}>
      <div className="grid grid-cols-2 gap-2">
        <NumberField
          inset
          label={t('effects.width', 'Width')}
          min={1}
          max={1000}
          value={strokeWidth}
          onChange={(value) => value && design.update({ strokeWidth: value })}
        />
        <ColorPicker
          hideLabel
          size="sm"
          label={t('brush.color', 'Color of the line')}
          value={strokeColor}
          swatches={swatches}
          onChange={(color) => design.update({ strokeColor: color })}
        />
      </div>
    </InspectorSection>
  )
}
