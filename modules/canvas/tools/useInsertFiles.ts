import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { Point } from '~/modules/create/services/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { FileUpload } from '~/shared/ui/FileDrop'
import { insertFile, type InsertProblem } from './insertFile'

/** Adds pictures from files, one after the other, and says how it goes. */
export function useInsertFiles(editor: CanvasEditor) {
  const { t } = useTranslation('editor')
  const [uploads, setUploads] = useState<FileUpload[]>([])
  const words: Record<InsertProblem, string> = {
    'not a picture': t('insertFile.kind', 'This is not a picture'),
    broken: t('insertFile.broken', 'This picture cannot be read'),
    'not stored': t('insertFile.notStored', 'The picture could not be stored. Try again'),
  }
  async function insert(files: File[], at?: Point): Promise<void> {
    for (const file of files) {
      const id = crypto.randomUUID()
      setUploads((now) => [...now, { id, name: file.name, progress: 0.5 }])
      const problem = await insertFile(editor, file, at).catch((): InsertProblem => 'not stored')
      setUploads((now) =>
        problem
          ? now.map((upload) => (upload.id === id ? { id, name: file.name, problem: words[problem] } : upload))
          : now.filter((upload) => upload.id !== id),
      )
    }
  }
  const forget = (id: string) => setUploads((now) => now.filter((upload) => upload.id !== id))
  return { uploads, insert, forget }
}
