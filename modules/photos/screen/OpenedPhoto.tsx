/*
 * Holds an opened photo together on screen: it creates an editor for the stored project, shares it
 * through context, and connects it with saving, versions, renaming and the address. Mounting
 * starts the session and the fitting; leaving ends both, closes the pictures and the desk, and
 * gives up the results. The frame gets what depends on the project, among it the banner that can
 * keep the work as a copy.
 */
import { useEffect, useState } from 'react'
import type { ProjectPlace } from '~/modules/create/services/access/ProjectGate'
import { useOpenedProject } from '~/modules/create/services/projects/useOpenedProject'
import { useProjectInAddress } from '~/modules/create/services/projects/useProjectInAddress'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { readVersion } from '~/shared/editor/versions/versionsData'
import { openPhoto, type StoredPhoto } from '~/modules/photos/document/openPhoto'
import { keepFitting } from '~/modules/photos/fitting/keepFitting'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { photoOf, snapshotOf } from '~/modules/photos/model/photoSnapshot'
import { persistLayerPixels } from '~/modules/photos/pixels/persistLayerPixels'
import { closePictures } from '~/modules/photos/pixels/pictureWork'
import { giveUpResults } from '~/modules/photos/results/photoResults'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import { createPhotoEditor, PhotoEditorContext } from './photoEditor'
import { PhotoImport } from '~/modules/photos/importing/PhotoImport'
import { PhotoFrame } from './PhotoFrame'

type Props = ProjectPlace & { stored: StoredPhoto }

export function OpenedPhoto({ stored, backHref, nameEntries, isReadOnly, isGuest, onReload }: Props) {
  const { t } = useTranslation('photos')
  const { project } = stored
  // The initializer runs for the mount, so a later change of `stored` or `isReadOnly` makes no new
  // editor. Another photo needs a new mount, which the route brings about by using the id as key.
  const [editor] = useState(() => createPhotoEditor(openPhoto(stored, isReadOnly)))
  const { photo } = editor
  const { session, history } = photo
  const isStored = useObservable(photo.isStored)

  useEffect(() => {
    const leave = session.start()
    const stopKeeping = keepFitting(editor)
    return () => {
      leave()
      stopKeeping()
      closePictures()
      giveUpResults(editor)
      editor.desk.close()
    }
  }, [session, editor])

  const { name, dialogs, ...opened } = useOpenedProject<PhotoContent>({
    project,
    canManage: isStored && !isReadOnly && !isGuest,
    readVersion: async (version: DesignVersion) => {
      // Throwing below keeps `photo.replace` from being handed a version without a photo.
      const content = photoOf({ content: await readVersion(version) })
      if (!content) throw new Error('The version holds no photo')
      return content
    },
    returnTo: photo.replace,
    undo: history.undo,
    session,
    onRename: photo.setName,
  })

  const { id, workspace_id } = project
  useProjectInAddress({ id, workspaceId: workspace_id, name, kind: 'photo', isStored, session, parameter: 'design' })

  const keepAsCopy = async (copyId: string) => {
    const copyName = t('editor:outdated.copyName', '{{name}}, my version', { name })
    // Read once, before the wait, so that the size and the layers in the copy come from the same
    // moment even if somebody works on meanwhile.
    const content = photo.content.get()
    // This has to finish before the project is saved, because the snapshot is built from the
    // layers that come back from here, not from those in the editor.
    const layers = await persistLayerPixels(content.layers, workspace_id)
    await saveAsProject(copyId, copyName, project, { pages: [snapshotOf({ ...content, layers })] })
    // The route reads `design` from the address to open the copy.
    return `/create/photo-editor?design=${copyId}`
  }
  return (
    <PhotoEditorContext value={editor}>
      <PhotoImport>
        <PhotoFrame
          project={project}
          name={name}
          backHref={backHref}
          nameEntries={[...opened.nameEntries, ...(isStored ? nameEntries : [])]}
          isGuest={isGuest}
          banner={
            <SessionBanner
              documentId={id}
              session={session}
              isReadOnly={isReadOnly}
              isForOne={isStored}
              onLoad={onReload}
              keepAsCopy={keepAsCopy}
            />
          }
        />
      </PhotoImport>
      {dialogs}
    </PhotoEditorContext>
  )
}
