/*
 * Explains beside the canvas why the chosen element cannot become a placeholder, naming the
 * element and the reason.
 */
import { wordsOfOperation } from '~/packages/core/templates/rules/designParts'
import { Lock } from 'lucide-react'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { reasonOf } from '~/modules/canvas/editor/permissions/tellRestriction'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Says of the chosen element why no placeholder can fill it. */
export function RefusedElement() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const [element, ...others] = useSelectedElements()
  // Shows nothing unless exactly one element is chosen and its content may not be edited. With
  // several chosen, one reason might not hold for all of them.
  if (!element || others.length > 0 || design.may(element.id, 'editContent')) return null
  // A locked element gets its own sentence, since the person can unlock it; otherwise the reason
  // comes from the wording for refused operations.
  return (
    <div className="flex gap-2 rounded-md bg-muted p-3 text-sm">
      <Lock size={16} className="mt-0.5 shrink-0 text-muted-foreground" aria-hidden />
      <div className="min-w-0">
        <p className="font-medium wrap-break-word">
          {t('placeholdersPanel.refused', '"{{name}}" cannot be a placeholder', { name: element.name || element.type })}
        </p>
        <p className="text-muted-foreground">
          {element.locked
            ? t('placeholdersPanel.locked', 'It is locked. Unlock it first.')
            : reasonOf({ what: wordsOfOperation('editContent') })}
        </p>
      </div>
    </div>
  )
}
