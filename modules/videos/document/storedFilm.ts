import { projectReader, type Stored } from '~/modules/create/services/access/storedProject'
import { emptyFilm, lengthOf, type VideoProject } from '~/modules/videos/model/film'
import type { VideoTemplateRestrictions } from '~/packages/core/templates/rules/filmRules'
import { filmOfSlides, isSlidesProject, type SlidesProject, slidesProjectOf } from '~/modules/videos/model/storedSlides'
import type { Design } from '~/shared/drawing/stored/design'

/** What the row of a film says beside that of other projects. */
export type FilmProject = Design & {
  source_template_id?: string | null
  /** What its template allows. */
  restrictions?: VideoTemplateRestrictions | null
}

export type StoredFilm = Stored<{ film: VideoProject }> & { project: FilmProject }

/** As it lies in its file. */
export type StoredContent = VideoProject | SlidesProject

const isFilm = (content: unknown): content is VideoProject =>
  typeof content === 'object' && content !== null && 'tracks' in content && Array.isArray(content.tracks)

/** What a project or one of its versions holds. One without content is a film that nobody has begun. */
export function filmOf({ id, name, canvas_width, canvas_height, ...project }: Design): VideoProject | undefined {
  const row = project as { content?: unknown; project_data?: unknown }
  const content = row.content ?? row.project_data
  const empty = emptyFilm(id, name, canvas_width ?? undefined, canvas_height ?? undefined)
  if (!content) return empty
  if (isSlidesProject(content)) return filmOfSlides({ ...empty, ...content })
  return isFilm(content) ? { ...empty, ...content } : undefined
}

export function snapshotOf(film: VideoProject, name: string): StoredContent {
  const now = { ...film, name, duration: lengthOf(film), updatedAt: new Date().toISOString() }
  return film.slides ? slidesProjectOf(now) : now
}

export const readFilm = projectReader({
  kind: 'video',
  read: (project) => {
    const film = filmOf(project)
    return film && { film }
  },
  readKept: (film: VideoProject) => ({ film }),
})
