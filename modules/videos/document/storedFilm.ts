import { folderToBeginIn } from '~/modules/create/services/projects/folderToBeginIn'
import { useQuery } from '@tanstack/react-query'
import { useSettledProject } from '~/modules/create/services/access/OpenProject'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { emptyFilm, lengthOf, type VideoProject } from '~/modules/videos/model/film'
import type { VideoTemplateRestrictions } from '~/modules/videos/model/restrictions'
import { filmOfSlides, isSlidesProject, type SlidesProject, slidesProjectOf } from '~/modules/videos/model/storedSlides'
import type { Design } from '~/shared/drawing/stored/design'
import { type Draft, findDraft } from '~/shared/editor/saving/drafts'

/** What the row of a film says beside that of other projects. */
export type FilmProject = Design & {
  source_template_id?: string | null
  /** What its template allows. */
  restrictions?: VideoTemplateRestrictions | null
}

export type StoredFilm = {
  project: FilmProject
  film: VideoProject
  /** Nothing of it is stored yet. */
  isNew?: boolean
  /** Opened from this browser: the work there waits to be saved. */
  isKept?: boolean
}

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

/** The row of a film that has none yet. */
export const filmWithoutRow = (id: string, workspace_id: string, name: string, film: VideoProject): Design => ({
  id,
  name,
  workspace_id,
  folder_id: folderToBeginIn(),
  kind: 'video',
  project_type: 'video',
  canvas_width: film.resolution.width,
  canvas_height: film.resolution.height,
  updated_at: new Date().toISOString(),
  current_version: null,
  can_edit: true,
  can_export: true,
})

function filmFromDraft(id: string, draft: Draft<VideoProject> | undefined): StoredFilm | null {
  if (draft?.editorType !== 'video') return null
  const { name = draft.content.name, ...row } = (draft.row ?? {}) as Partial<FilmProject>
  const project = {
    ...filmWithoutRow(id, draft.tenantId, name, draft.content),
    ...row,
    current_version: draft.basedOn,
  }
  return { project, film: draft.content, isNew: draft.basedOn === null, isKept: true }
}

async function loadFilm(id: string): Promise<StoredFilm | null> {
  try {
    const project = await fetchDesignProject(id)
    if (!project) {
      const kept = filmFromDraft(id, await findDraft<VideoProject>(id))
      return kept?.isNew ? kept : null
    }
    const film = filmOf(project)
    if (film) return { project, film }
    // Projects of other kinds are led to their own editor.
    if (project.kind !== 'video') return { project, film: emptyFilm(id, project.name) }
    throw new Error('The project holds no film')
  } catch (error) {
    // Nothing else is thrown where no answer came.
    const kept = error instanceof TypeError ? filmFromDraft(id, await findDraft<VideoProject>(id)) : null
    if (kept) return kept
    throw error
  }
}

/** A film as it is stored. It is read once each time: from then on the editor knows better than the store. */
export function useStoredFilm(id: string, isBegun: boolean) {
  const settled = useSettledProject(id)
  return useQuery({
    queryKey: ['opened-film', id],
    queryFn: () => loadFilm(id),
    enabled: settled !== '' && !isBegun,
    networkMode: 'always',
    retry: (failures, error) => navigator.onLine && failures < 2 && error instanceof TypeError,
    staleTime: 'static',
    gcTime: 0,
    structuralSharing: false,
  })
}
