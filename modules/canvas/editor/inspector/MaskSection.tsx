import { Blend, Move, Ungroup } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { maskAmong, maskOf } from '~/shared/drawing/page/mask'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { expandMaskedGroupImages } from '~/modules/canvas/editor/permissions/replacing'
import { selectionActions } from '~/modules/canvas/editor/selectionActions'
import { Button } from '~/shared/ui/Button'
import { InspectorSection } from './InspectorSection'
import { ReplacePicture } from './ReplacePicture'

/** Several elements can be cut to one of them; what is cut can be moved behind its outline, or let out again. */
export function MaskSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { store, state, select, isReadOnly } = editor.design
  const actions = selectionActions(editor)
  const [only] = elements
  if (isReadOnly || !only || elements.some(({ locked }) => locked)) return null

  const found = maskAmong(elements)
  const members = store.members(state.get().pageId, only.id)
  const mask = elements.length === 1 && maskOf(only, members)
  const content = members.findLast((member) => member !== mask)
  const [picture] = mask ? expandMaskedGroupImages(editor.design, [only]) : []
  if (!found && !mask) return null
  return (
    <InspectorSection title={t('mask.title', 'Mask')}>
      {found && (
        <Button size="sm" variant="soft" icon={Blend} onClick={actions.mask}>
          {found.type === 'image' ? t('mask.withPicture', 'Mask with image') : t('mask.withShape', 'Mask with shape')}
        </Button>
      )}
      {mask && content && (
        <div className="grid grid-cols-2 gap-2">
          <Button size="sm" variant="soft" icon={Move} onClick={() => select([content.id], only.id)}>
            {t('mask.moveInside', 'Move inside')}
          </Button>
          <Button size="sm" variant="soft" icon={Blend} onClick={() => select([mask.id], only.id)}>
            {t('mask.moveOutline', 'Move outline')}
          </Button>
          <Button size="sm" variant="soft" icon={Ungroup} onClick={actions.ungroup}>
            {t('mask.release', 'Release mask')}
          </Button>
        </div>
      )}
      {picture && <ReplacePicture elements={[picture]} />}
    </InspectorSection>
  )
}
