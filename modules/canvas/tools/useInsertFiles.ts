import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Point } from '~/shared/drawing/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { opensSource } from '~/modules/canvas/editor/permissions/pictureSources'
import type { AssetSource } from '~/shared/drawing/permissions/designPermissions'
import type { FileUpload } from '~/shared/ui/FileDrop'
import { type AddRead, type InsertProblem, readFileToInsert, type StoredPicture } from './insertFile'

/** Adds pictures from files, one after the other, and says how it goes. */
export function useInsertFiles(editor: CanvasEditor) {
  const { t } = useTranslation('editor')
  const [uploads, setUploads] = useState<FileUpload[]>([])
  const words: Record<InsertProblem, string> = {
    'not a picture': t('insertFile.kind', 'This is not an image'),
    broken: t('insertFile.broken', 'This image cannot be read'),
    'not stored': t('insertFile.notStored', 'The image could not be saved. Try again'),
  }
  async function insert(
    files: File[],
    at?: Point,
    onStored?: (picture: StoredPicture) => void,
    source: AssetSource = 'upload',
  ): Promise<void> {
    if (!opensSource(editor.design, source)) return
    const read: AddRead[] = []
    for (const file of files) {
      const id = crypto.randomUUID()
      setUploads((now) => [...now, { id, name: file.name, progress: 0.5 }])
      const found = await readFileToInsert(editor, file, at, onStored).catch((): InsertProblem => 'not stored')
      const problem = typeof found === 'string' ? found : undefined
      if (typeof found === 'function') read.push(found)
      setUploads((now) =>
        problem
          ? now.map((upload) => (upload.id === id ? { id, name: file.name, problem: words[problem] } : upload))
          : now.filter((upload) => upload.id !== id),
      )
    }
    if (!read.length) return
    // All that came together is taken back together.
    editor.suppressHistory()
    for (const add of read) add()
    editor.resumeHistory()
  }
  const forget = (id: string) => setUploads((now) => now.filter((upload) => upload.id !== id))
  return { uploads, insert, forget }
}
