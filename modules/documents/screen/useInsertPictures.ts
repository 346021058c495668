import { useTranslation } from '~/packages/core/languages/useTranslation'
import { insertPictures } from '~/modules/documents/schema/pictures/insertPictures'
import { textWidth } from '~/shared/writing/document/pageSettings'
import { showToast } from '~/shared/ui/showToast'
import { useDocumentEditor } from './DocumentEditorContext'

/** Puts pictures from the device into the text. Whoever adds one that cannot be stored reads which. */
export function useInsertPictures(): (files: File[], at?: number, alt?: string) => void {
  const { t } = useTranslation('editor')
  const { editor, project, settings } = useDocumentEditor()
  return (files, at, alt) => {
    void insertPictures(editor, {
      workspaceId: project.workspace_id,
      files,
      at,
      alt,
      room: textWidth(settings.get()),
      onFailed: ({ name }, why) =>
        showToast(
          why === 'too late'
            ? {
                kind: 'error',
                title: t('picture.timedOut', 'Image upload timed out — please try again.'),
                text: name,
              }
            : {
                kind: 'error',
                title: t('picture.failed', '“{{name}}” could not be added', { name }),
                text:
                  why === 'other kind'
                    ? t('picture.otherKind', 'Documents take PNG, JPEG, WebP, GIF and SVG images.')
                    : why === 'broken'
                      ? t('insertFile.broken', 'This image cannot be read')
                      : t('picture.notAdded', 'Check your connection and add it again.'),
              },
        ),
    })
  }
}
