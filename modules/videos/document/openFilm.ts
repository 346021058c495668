import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { keepPicture } from '~/modules/create/services/thumbnails/keepPicture'
import { eraseLeftFiles } from '~/modules/videos/export/exportFiles'
import { createMediaFiles, type MediaFiles } from '~/modules/videos/media/mediaFiles'
import type { FilmChange } from '~/modules/videos/model/clipCommands'
import { followPictures } from '~/modules/videos/model/followPictures'
import { followLinks } from '~/modules/videos/model/links'
import { findClip, type VideoProject } from '~/modules/videos/model/film'
import { heldBack } from '~/packages/core/templates/rules/filmParts'
import type { VideoTemplateRestrictions } from '~/packages/core/templates/rules/filmRules'
import { laidOutSlides } from '~/modules/videos/model/slides'
import { touchesLocked } from '~/modules/videos/model/trackCommands'
import { createFilmPlayer, type FilmPlayer } from '~/modules/videos/playing/filmPlayer'
import { fillFilm } from '~/modules/videos/placeholders/fillFilm'
import { drawFilmPicture } from '~/modules/videos/saving/drawFilmPicture'
import { followDucking } from '~/modules/videos/sound/followDucking'
import { text } from '~/packages/core/text'
import type { FilledPlaces } from '~/shared/brand/filledPlaces'
import { createDocumentStore } from '~/shared/editor/documentStore'
import type { EditorHistory } from '~/shared/editor/history/editorHistory'
import { createStepHistory } from '~/shared/editor/history/stepHistory'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createDocumentSession, type DocumentSession, type Written } from '~/shared/editor/saving/documentSession'
import { snapshotOf, type StoredFilm } from './storedFilm'
import { tellHeld, tellLocked } from './tellHeld'

export type OpenFilm = {
  id: string
  workspaceId: string
  isReadOnly: boolean
  content: Observable<VideoProject>
  /** The same as people see it, with the values of named places. */
  shown: Observable<VideoProject>
  places: Observable<FilledPlaces>
  /** The id of the chosen clip. */
  chosen: Observable<string | undefined>
  history: EditorHistory
  session: DocumentSession<VideoProject>
  /** Where one was still to be made. */
  keepPicture: () => Promise<void>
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

const createFilmStore = (film: VideoProject, isReadOnly: boolean) =>
  createDocumentStore<VideoProject, Action>(film, {
    reduce: (before, actions) => {
      const next = Object.assign({}, before, ...actions) as VideoProject
      return isSame(before, next) ? before : next
    },
    mayChange: () => !isReadOnly,
  })

/** A film for as long as it is open in this tab. */
export function openFilm({ project, film, isNew = false, isKept }: StoredFilm, isReadOnly: boolean): OpenFilm {
  const { id, workspace_id, folder_id, source_template_id, restrictions } = project
  const isTemplate = project.book_type === 'template'
  let name = project.name
  let isLive = false
  const store = createFilmStore(film, isReadOnly)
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
  // Until its first save nobody knows the film, and what it shows is the template's.
  const files = createMediaFiles(() => (isStored.get() ? id : (source_template_id ?? id)), film.media)
  const places = createObservable<FilledPlaces>({})
  const shown = createObservable(content.get())
  const fill = () => shown.set(fillFilm(content.get(), places.get()))
  content.subscribe(fill)
  places.subscribe(fill)
  const player = createFilmPlayer(shown, files)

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
    draw: (drawn) => drawFilmPicture(fillFilm(drawn, places.get(), ''), files),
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
    onSaved() {
      window.dispatchEvent(new Event('zorvex:design-saved'))
      picture.afterSave()
    },
    onLeft: picture.onLeft,
  })
  store.onChange(({ from }) => {
    if (from !== 'opening') session.persistence.markDirty()
  })

  /** All that a change does; nothing where the template or a lock is against it, which the person is told. */
  function allowed(change: FilmChange | null): Action | undefined {
    if (!change) return undefined
    const [film, rules] = [content.get(), held.get()]
    const changes = withAllThatFollows(film, change.film)
    const next = { ...film, ...changes }
    const denied = rules && heldBack(rules, film, next)
    if (denied) tellHeld(denied)
    else if (touchesLocked(film, next)) tellLocked()
    else {
      const tracks = followPictures(next)
      return tracks === next.tracks ? changes : { ...changes, tracks }
    }
    return undefined
  }
  function apply(change: FilmChange | null, changes: Action | undefined): void {
    if (!change || !changes) return
    store.applyChange({ label: change.label, actions: [changes] }, 'person')
    if (change.chosen !== undefined) chosen.set(change.chosen ?? undefined)
  }
  const run = (change: FilmChange | null) => apply(change, allowed(change))

  return {
    id,
    workspaceId: workspace_id,
    isReadOnly,
    content,
    shown,
    places,
    chosen,
    history: {
      ...history,
      undo() {
        settle()
        history.undo()
      },
    },
    session,
    keepPicture: picture.keepWaiting,
    isStored,
    files,
    player,
    isTemplate,
    held,
    run,
    runLive(change) {
      const changes = allowed(change)
      // What was refused begins no step, or the next ones would become one with it.
      if (changes && !isLive) {
        isLive = true
        history.suppressHistory()
      }
      apply(change, changes)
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
