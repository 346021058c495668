import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { keepPicture } from '~/modules/create/services/thumbnails/keepPicture'
import { eraseLeftFiles } from '~/modules/videos/export/exportFiles'
import { createMediaFiles, type MediaFiles } from '~/modules/videos/media/mediaFiles'
import type { FilmChange } from '~/modules/videos/model/clipCommands'
import { followLinks } from '~/modules/videos/model/links'
import { findClip, type VideoProject } from '~/modules/videos/model/film'
import { heldBack } from '~/modules/videos/model/heldChanges'
import type { VideoTemplateRestrictions } from '~/modules/videos/model/restrictions'
import { laidOutSlides } from '~/modules/videos/model/slides'
import { createFilmPlayer, type FilmPlayer } from '~/modules/videos/playing/filmPlayer'
import { drawFilmPicture } from '~/modules/videos/saving/drawFilmPicture'
import { followDucking } from '~/modules/videos/sound/followDucking'
import { text } from '~/packages/core/text'
import { createDocumentStore } from '~/shared/editor/documentStore'
import type { EditorHistory } from '~/shared/editor/history/editorHistory'
import { createStepHistory } from '~/shared/editor/history/stepHistory'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createDocumentSession, type DocumentSession, type Written } from '~/shared/editor/saving/documentSession'
import { snapshotOf, type StoredFilm } from './storedFilm'
import { tellHeld } from './tellHeld'

export type OpenFilm = {
  id: string
  workspaceId: string
  isReadOnly: boolean
  content: Observable<VideoProject>
  /** The id of the chosen clip. */
  chosen: Observable<string | undefined>
  history: EditorHistory
  session: DocumentSession<VideoProject>
  isStored: Observable<boolean>
  files: MediaFiles
  player: FilmPlayer
  /** Whether others begin their films from this one. */
  isTemplate: boolean
  /** What a template allows of what is done here; its author can look at it in the same way. */
  held: Observable<VideoTemplateRestrictions | undefined>
  /** One step that can be undone. */
  run: (change: FilmChange | null) => void
  /** The first of many that become one step, until `settle`. */
  runLive: (change: FilmChange | null) => void
  settle: () => void
  /** Saves from now on by itself, and goes on with files that are not stored yet; gives back how to leave. */
  start: () => () => void
  replace: (film: VideoProject) => void
  setName: (name: string) => void
}

type Action = Partial<VideoProject>

const isSame = (one: VideoProject, other: VideoProject) =>
  [...new Set([...Object.keys(one), ...Object.keys(other)])].every(
    (key) => one[key as keyof VideoProject] === other[key as keyof VideoProject],
  )

/** What else moves along with a change: sound with its film, and what is on slides with them. */
function withAllThatFollows(film: VideoProject, changes: Action): Action {
  if (!changes.tracks && !changes.slides) return changes
  const next = { ...film, ...changes }
  const tracks = next.slides ? laidOutSlides(next) : next.tracks
  return { ...changes, tracks: followLinks(film.tracks, tracks) }
}

/** A film for as long as it is open in this tab. */
export function openFilm({ project, film, isNew = false, isKept }: StoredFilm, isReadOnly: boolean): OpenFilm {
  const { id, workspace_id, folder_id, source_template_id, restrictions } = project
  const isTemplate = project.book_type === 'template'
  let name = project.name
  let isLive = false
  const store = createDocumentStore<VideoProject, Action>(film, {
    reduce: (before, actions) => {
      const next = Object.assign({}, before, ...actions) as VideoProject
      return isSame(before, next) ? before : next
    },
    mayChange: () => !isReadOnly,
  })
  const { content } = store
  const chosen = createObservable<string | undefined>(undefined)
  // What stays the same is never copied, so a step keeps only references.
  const history = createStepHistory<VideoProject, Action>(store, {
    between: (from, to) => (isSame(from, to) ? [] : [to]),
    markPlace: () => {
      const there = chosen.get()
      return () => chosen.set(findClip(content.get(), there)?.id)
    },
  })
  const isStored = createObservable(!isNew)
  const held = createObservable(isTemplate ? undefined : (restrictions ?? undefined))
  const files = createMediaFiles(id, film.media)
  const player = createFilmPlayer(content, files)

  async function write(saved: VideoProject, current_version: number | null): Promise<Written> {
    // The row is made with the first save: a film that was only looked at leaves nothing behind.
    if (!isStored.get()) {
      const { width, height } = saved.resolution
      const begun = { ...(source_template_id && { source_template_id }), project_type: 'video' }
      await createDesignProject({ id, name, workspace_id, folder_id, width, height, ...begun })
      isStored.set(true)
    }
    return saveDesign({ id, workspace_id, kind: 'video', current_version }, snapshotOf(saved, name))
  }

  function settle(): void {
    if (!isLive) return
    isLive = false
    history.resumeHistory()
  }

  const picture = keepPicture<VideoProject>({
    id,
    workspaceId: workspace_id,
    content,
    hasPicture: !!project.thumbnail_url,
    draw: (drawn) => drawFilmPicture(drawn, files),
  })
  const resume = () => void files.resume(content.get().media ?? [])
  const replace = (next: VideoProject) => {
    store.applyChange({ label: text('videos:step.version', 'Earlier version'), actions: [next] }, 'person')
    resume()
  }
  const session = createDocumentSession<VideoProject>({
    id,
    workspaceId: workspace_id,
    editorType: 'video',
    version: project.current_version ?? null,
    isReadOnly,
    row: { name, folder_id, source_template_id, restrictions, book_type: project.book_type },
    read: content.get,
    replace,
    write,
    commitInteraction: (isSaving) => {
      if (!isSaving) settle()
    },
    onSaved: picture.afterSave,
    onLeft: picture.onLeft,
  })
  store.onChange(({ from }) => {
    if (from !== 'opening') session.persistence.markDirty()
  })

  function run(change: FilmChange | null): void {
    if (!change) return
    const [film, rules] = [content.get(), held.get()]
    const changes = withAllThatFollows(film, change.film)
    const denied = rules && heldBack(rules, film, { ...film, ...changes })
    if (denied) return tellHeld(denied)
    store.applyChange({ label: change.label, actions: [changes] }, 'person')
    if (change.chosen !== undefined) chosen.set(change.chosen ?? undefined)
  }

  return {
    id,
    workspaceId: workspace_id,
    isReadOnly,
    content,
    chosen,
    history,
    session,
    isStored,
    files,
    player,
    isTemplate,
    held,
    run,
    runLive(change) {
      if (!isLive) {
        isLive = true
        history.suppressHistory()
      }
      run(change)
    },
    settle,
    start() {
      const stops = [session.start(), files.open(), followDucking(content, files, player.ducking)]
      // Only what is changed from here on is saved by itself.
      if (isKept && !isStored.get()) {
        session.persistence.markDirty()
        session.persistence.markKept(true)
      }
      if (!isReadOnly) resume()
      void eraseLeftFiles().catch(() => undefined)
      return () => stops.forEach((stop) => stop())
    },
    replace,
    setName: (next) => (name = next),
  }
}
