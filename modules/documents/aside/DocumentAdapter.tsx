import { type ReactNode, useMemo } from 'react'
import { EditorAdapterContext } from '~/shared/drawing/panels/editorAdapter'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useInsertPictures } from '~/modules/documents/screen/useInsertPictures'
import { uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import { textWidth } from '~/shared/writing/document/pageSettings'
import { createDocumentAdapter } from './createDocumentAdapter'

/** Around panels that serve every editor. */
export function DocumentAdapter({ children }: { children: ReactNode }) {
  const { editor, project, settings, session } = useDocumentEditor()
  const insertPictures = useInsertPictures()
  const open = useMemo(() => {
    const room = () => textWidth(settings.get())
    const markDirty = () => session.persistence.markDirty()
    const store = (picture: File) => uploadDocumentImage(picture, project.workspace_id)
    return { adapter: createDocumentAdapter(editor, { room, markDirty, insertPictures, store }) }
  }, [editor, project, settings, session, insertPictures])
  return <EditorAdapterContext value={open}>{children}</EditorAdapterContext>
}
