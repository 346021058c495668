/*
 * Hands the components below it one function that takes files, and decides where the result ends
 * up. The import hook supplies that function and its dialog, then calls back with layers or with a
 * file wanted as one picture. With the target 'here', the result goes into the open photo through
 * the editor; a new photo is stored as a project first, and then the router goes to it.
 */
import { createContext, type ReactNode, useContext } from 'react'
import { useNavigate } from 'react-router'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import type { StoredPhoto } from '~/modules/photos/document/openPhoto'
import { snapshotOf } from '~/modules/photos/model/photoSnapshot'
import { persistLayerPixels } from '~/modules/photos/pixels/persistLayerPixels'
import { readPicture } from '~/modules/photos/pixels/readPicture'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { begun, photoOfFile } from '~/modules/photos/start/beginPhoto'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { useLayerImport } from './useLayerImport'

type ImportFiles = (files: File[], at?: Point) => Promise<void>

/**
 * Without a provider above, callers get a function that resolves and does nothing.
 */
const PhotoImportContext = createContext<ImportFiles>(async () => undefined)

/** Asks about files that may have layers, and brings them into the open photo or into a new one. */
export const usePhotoImport = (): ImportFiles => useContext(PhotoImportContext)

export function PhotoImport({ children }: { children: ReactNode }) {
  const editor = usePhotoEditor()
  const { photo, placePictures } = editor
  const { workspaceId } = photo
  const navigate = useNavigate()
  const openNew = async ({ project, content }: StoredPhoto) => {
    // The snapshot below must hold the layers that come back from here, so this is awaited before
    // the project is saved.
    const layers = await persistLayerPixels(content.layers, workspaceId)
    await saveAsProject(project.id, project.name, project, { pages: [snapshotOf({ ...content, layers })] })
    // The address names the project by its id, so the saving has to be done by then.
    await navigate(`/create/photo-editor?design=${project.id}`)
  }
  const { importFiles, dialog } = useLayerImport({
    workspaceId,
    hasPhoto: true,
    onLayers: async (name, imported, target, at) => {
      const { finishLayerImport, tellImport } = await import('./finishLayerImport')
      if (target === 'here') return finishLayerImport(editor, name, imported, at)
      const { layers, width, height, dpi } = imported
      await openNew(begun(workspaceId, name, { layers, width, height, dpi }))
      return tellImport(name, imported)
    },
    onPicture: async (file, target, at) => {
      // The two readers give different things: one a whole stored photo, the other a picture to
      // place. The check for 'project' below tells them apart.
      const made = target === 'new' ? await photoOfFile(file, workspaceId) : await readPicture(file, workspaceId)
      if (!made) throw new Error('The image could not be read')
      if ('project' in made) return openNew(made)
      return placePictures([made], at)
    },
  })
  return (
    <PhotoImportContext value={importFiles}>
      {children}
      {dialog}
    </PhotoImportContext>
  )
}
