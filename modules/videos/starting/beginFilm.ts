import type { FilmProject } from '~/modules/videos/document/storedFilm'
import type { VideoProject } from '~/modules/videos/model/film'
import { templateRulesOf } from '~/packages/core/templates/rules/filmRules'
import { folderToBeginIn } from '~/shared/editor/projects/folderToBeginIn'
import { writeDraft } from '~/shared/editor/saving/drafts'
import { editorSessionId } from '~/shared/editor/saving/editorSessionId'
import { withOwnFiles } from './ownFiles'

type Origin = Pick<FilmProject, 'source_template_id' | 'restrictions'>

/**
 * Begins a project with a film in it, and answers the address at which the editor opens it. Until its first save it lies in this
 * browser, so that neither a reload nor a lost connection loses it.
 */
export async function beginFilm(begun: VideoProject, origin: Origin = {}): Promise<string> {
  const id = crypto.randomUUID()
  const { restrictions: _, ...film } = await withOwnFiles({ ...begun, id })
  const isKept = await writeDraft(id, {
    editorType: 'video',
    session: editorSessionId(),
    basedOn: null,
    content: film,
    row: {
      name: film.name,
      folder_id: folderToBeginIn(),
      ...origin,
      template_rules: templateRulesOf(origin.restrictions),
    },
  })
  if (!isKept) throw new Error('There is no room left in this browser')
  return `/create/video-editor/editor?design=${id}`
}
