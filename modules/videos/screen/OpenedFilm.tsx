/*
 * Brings an opened film to life: creates its editor, starts it, and gives it to everything below
 * through context. Name, versions and dialogs come from the shared project hook, which gets the
 * film's own ways to read a version, put it in place, undo and rename. The address is kept in step
 * with the project, and the banner can save the current state as a separate copy.
 */
import { useEffect, useState } from 'react'
import type { ProjectPlace } from '~/modules/create/services/access/ProjectGate'
import { useOpenedProject } from '~/modules/create/services/projects/useOpenedProject'
import { useProjectInAddress } from '~/modules/create/services/projects/useProjectInAddress'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { readVersion } from '~/shared/editor/versions/versionsData'
import { openFilm } from '~/modules/videos/document/openFilm'
import { filmOf, snapshotOf, type StoredFilm } from '~/modules/videos/document/storedFilm'
import type { VideoProject } from '~/modules/videos/model/film'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Design } from '~/shared/drawing/stored/design'
import { useObservable } from '~/shared/editor/observable'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import { createFilmEditor, FilmEditorContext } from './filmEditor'
import { FilmFrame } from './FilmFrame'

type Props = ProjectPlace & { stored: StoredFilm }

export function OpenedFilm({ stored, backHref, nameEntries, isReadOnly, isGuest, onReload }: Props) {
  const { t } = useTranslation('videos')
  const { project } = stored
  // Created once per mount. A later change of stored or isReadOnly does not reach this editor;
  // that takes a new mount.
  const [editor] = useState(() => createFilmEditor(openFilm(stored, isReadOnly)))
  const { session, history, content, replace, setName, start } = editor
  const isStored = useObservable(editor.isStored)

  // Whatever start returns is handed to React as the cleanup for unmounting.
  useEffect(() => start(), [start])

  const { name, dialogs, ...opened } = useOpenedProject<VideoProject>({
    project,
    canManage: isStored && !isReadOnly && !isGuest,
    // A version holds content only, so it is set into the present project and read the same way as
    // a stored film. Content that yields no film throws, so that nothing empty can replace the
    // open one.
    readVersion: async (version: DesignVersion) => {
      const film = filmOf({ ...project, content: await readVersion<Design['content']>(version) })
      if (!film) throw new Error('The version holds no film')
      return film
    },
    returnTo: replace,
    undo: history.undo,
    session,
    onRename: setName,
  })

  const { id, workspace_id } = project
  useProjectInAddress({ id, workspaceId: workspace_id, name, kind: 'video', isStored, session, parameter: 'design' })

  // Takes the content as it is when called, unsaved changes included. The copy gets its own id
  // within the film too, and the address is returned only after saving has succeeded.
  const keepAsCopy = async (copyId: string) => {
    const copyName = t('editor:outdated.copyName', '{{name}}, my version', { name })
    await saveAsProject(copyId, copyName, project, snapshotOf({ ...content.get(), id: copyId }, copyName))
    return `/create/video-editor/editor?design=${copyId}`
  }
  return (
    <FilmEditorContext value={editor}>
      <FilmFrame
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
      {dialogs}
    </FilmEditorContext>
  )
}
