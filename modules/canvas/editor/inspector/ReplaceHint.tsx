import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import {
  canReplaceElementContent,
  hasRestrictedReplaceChoices,
  hasRestrictedReplaceSource,
} from '~/modules/canvas/editor/permissions/replacing'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** Why nothing else can come in the place of a picture or film. */
export function ReplaceHint({ element }: { element: CanvasElement }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const isVideo = element.type === 'video'
  const isWithoutChoice = hasRestrictedReplaceSource(design, element) && !hasRestrictedReplaceChoices(design, element)
  if (canReplaceElementContent(design, element) && !isWithoutChoice) return null
  const locked = isVideo
    ? t('videos.lockedCantReplace', 'Element is locked. Unlock it to replace the video.')
    : t('images.lockedCantReplace', 'Element is locked. Unlock it to replace the image.')
  return (
    <p className="text-xs text-muted-foreground">
      {element.locked ? locked : t('restricted.keepsIt', 'The template of this design keeps it as it is.')}
    </p>
  )
}
