import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { combineEntries } from '~/shared/drawing/panels/combineEntries'
import { selectionActions } from '~/modules/canvas/editor/selectionActions'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { Button } from '~/shared/ui/Button'
import { InspectorSection } from './InspectorSection'

/** Makes one shape of several, in the colour of the one that was chosen first. */
export function CombineSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  if (!elements.every(({ id }) => editor.design.may(id, 'delete'))) return null
  return (
    <InspectorSection title={t('combine.title', 'Combine')}>
      <div className="grid grid-cols-2 gap-2">
        {combineEntries.map(({ operation, icon, label }) => (
          <Button
            key={operation}
            size="sm"
            variant="soft"
            icon={icon}
            loading={false}
            onClick={() => selectionActions(editor).combine(operation)}
          >
            {t(label.key, label.english)}
          </Button>
        ))}
      </div>
    </InspectorSection>
  )
}
