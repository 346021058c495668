import { wordsOfOperation } from '~/packages/core/templates/rules/designParts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { opensSource, pictureSourcesOf } from '~/modules/canvas/editor/permissions/pictureSources'
import { ofFormerPicture } from '~/modules/canvas/editor/permissions/replacing'
import { tellRestriction } from '~/modules/canvas/editor/permissions/tellRestriction'
import { setPicture } from '~/modules/canvas/tools/setPicture'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { chooseFile } from '~/shared/files/chooseFile'
import { showToast } from '~/shared/ui/showToast'

/** Asks for a picture and fills the elements with it. */
export function useFillWithPicture(elements: CanvasElement[]) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  async function fill(ids: string[], file: File): Promise<void> {
    const problem = await setPicture(editor, ids, file, { also: ofFormerPicture })
    if (problem === 'broken') showToast({ kind: 'error', title: t('insertFile.broken', 'This image cannot be read') })
    if (problem === 'not stored') {
      showToast({
        kind: 'error',
        title: t('picture.notStored', 'The image could not be saved'),
        action: { label: t('picture.tryAgain', 'Try again'), onClick: () => void fill(ids, file) },
      })
    }
  }
  return (): void => {
    const ids = elements.flatMap((one) => (pictureSourcesOf(editor.design, one).sources.includes('any') ? one.id : []))
    if (!ids.length) return tellRestriction({ what: wordsOfOperation('editContent') })
    if (!opensSource(editor.design, 'upload')) return undefined
    return chooseFile('image/*', (file) => void fill(ids, file))
  }
}
