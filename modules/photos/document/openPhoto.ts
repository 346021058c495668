import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { keepPicture } from '~/modules/create/services/thumbnails/keepPicture'
import { sourcesOf, snapshotOf } from '~/modules/photos/model/photoSnapshot'
import type { PhotoContent, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { holdPixels, lastingPixels } from '~/modules/photos/pixels/pixelFiles'
import { persistLayerPixels } from '~/modules/photos/pixels/persistLayerPixels'
import { renderPhotoThumbnail } from '~/modules/photos/saving/renderPhotoThumbnail'
import { text } from '~/packages/core/text'
import type { Design } from '~/shared/drawing/stored/design'
import type { StepHistory } from '~/shared/editor/history/stepHistory'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createDocumentSession, type DocumentSession, type Written } from '~/shared/editor/saving/documentSession'
import type { LayerChange } from './layerCommands'
import { createPhotoHistory, createPhotoStore } from './photoStore'
import { createStrokeLine, type StrokeLine } from './strokeLine'

export type StoredPhoto = {
  project: Design
  content: PhotoContent
  /** Nothing of it is stored yet. */
  isNew?: boolean
  /** Holds nothing that anybody would miss. */
  isBlank?: boolean
  /** Opened from this browser: the work there waits to be saved. */
  isKept?: boolean
}

export type OpenPhoto = {
  id: string
  workspaceId: string
  isReadOnly: boolean
  /** The picture that lists show, as it was at the opening. */
  thumbnail?: string
  content: Observable<PhotoContent>
  chosen: Observable<ReadonlySet<string>>
  /** Whether the top layer is chosen since the opening, and no person has said which one is meant. */
  isFirstChoice: () => boolean
  /** Layers that a gesture or a slider is changing just now. */
  changing: Observable<ReadonlySet<string> | undefined>
  history: StepHistory
  strokes: StrokeLine
  session: DocumentSession<PhotoContent>
  isStored: Observable<boolean>
  /** One step that can be undone. */
  run: (change: LayerChange | null) => void
  /** The first of many that become one step, until `settle`. */
  runLive: (change: LayerChange | null, changing: ReadonlySet<string>) => void
  settle: () => void
  replace: (content: PhotoContent) => void
  setName: (name: string) => void
}

/** Where a stroke is still being packed, what lay there before: a layer of which a part is missing shows nothing at all. */
const withLastingPaint = (layers: PhotoLayer[]): PhotoLayer[] =>
  layers.map((layer) => {
    const { children, painted } = layer
    if (!children && !painted) return layer
    const tiles = Object.entries(painted?.tiles ?? {}).flatMap(([key, address]) => {
      const lasting = lastingPixels(address)
      return lasting ? [[key, lasting] as const] : []
    })
    return {
      ...layer,
      ...(children && { children: withLastingPaint(children) }),
      ...(painted && { painted: { ...painted, tiles: Object.fromEntries(tiles) } }),
    }
  })

/** A photo for as long as it is open in this tab. */
export function openPhoto(
  { project, content: opened, isNew = false, isBlank = false, isKept }: StoredPhoto,
  isReadOnly: boolean,
): OpenPhoto {
  const { id, workspace_id, folder_id } = project
  let name = project.name
  const store = createPhotoStore(opened, isReadOnly)
  // Most tools work on the chosen layer.
  const first: ReadonlySet<string> = new Set(isReadOnly ? [] : opened.layers.slice(0, 1).map(({ id: top }) => top))
  const chosen = createObservable(first)
  const changing = createObservable<ReadonlySet<string> | undefined>(undefined)
  const steps = createPhotoHistory(store, chosen)
  const strokes = createStrokeLine()
  const history: StepHistory = {
    ...steps,
    undo: () => strokes.step(steps.undo),
    redo: () => strokes.step(steps.redo),
  }
  const isStored = createObservable(!isNew)
  const { content } = store

  async function write(saved: PhotoContent, current_version: number | null): Promise<Written> {
    const layers = await persistLayerPixels(saved.layers, workspace_id)
    const { width, height } = saved
    // The row is made with the first save: a blank picture that was only looked at leaves nothing behind.
    if (!isStored.get()) {
      const kind = { project_type: 'design', product_mode: 'photo' }
      await createDesignProject({ id, name, workspace_id, folder_id, width, height, ...kind })
      isStored.set(true)
    }
    return saveDesign(
      { id, workspace_id, kind: 'photo', current_version },
      { pages: [snapshotOf({ ...saved, layers })] },
      { canvas_width: width, canvas_height: height },
    )
  }

  function settle(): void {
    changing.set(undefined)
    history.resumeHistory()
  }

  const replace = (next: PhotoContent) =>
    void store.applyChange({ label: text('photos:step.version', 'Earlier version'), actions: [next] }, 'person')

  const picture = keepPicture<PhotoContent>({
    id,
    workspaceId: workspace_id,
    content,
    hasPicture: !!project.thumbnail_url,
    draw: ({ layers, width, height }) => renderPhotoThumbnail(layers, width, height),
  })
  const session = createDocumentSession<PhotoContent>({
    id,
    workspaceId: workspace_id,
    editorType: 'photo',
    version: project.current_version ?? null,
    isReadOnly,
    row: { name, folder_id },
    read: content.get,
    readDraft: () => ({ ...content.get(), layers: withLastingPaint(content.get().layers) }),
    replace,
    write,
    commitInteraction: (isSaving) => {
      if (!isSaving) settle()
    },
    onSaved: picture.afterSave,
    onLeft: picture.onLeft,
  })
  store.onChange(({ from, after }) => {
    if (from === 'opening') return
    session.persistence.markDirty()
    void holdPixels(sourcesOf(after.layers))
  })
  // Whoever closed the page right after the first save left none.
  if (!isNew && !isReadOnly && !project.thumbnail_url) picture.afterSave()
  if (isBlank) session.persistence.markNew()
  else if (isNew || isKept) {
    session.persistence.markDirty()
    void holdPixels(sourcesOf(opened.layers))
  }
  if (isKept) session.persistence.markKept(true)

  function run(change: LayerChange | null): void {
    if (!change) return
    const { label, chosen: next, ...content } = change
    store.applyChange({ label, actions: [content] }, 'person')
    if (next) chosen.set(next)
  }

  return {
    id,
    workspaceId: workspace_id,
    isReadOnly,
    thumbnail: project.thumbnail_url ?? undefined,
    content,
    chosen,
    isFirstChoice: () => chosen.get() === first,
    changing,
    history,
    strokes,
    session,
    isStored,
    run,
    runLive(change, ids) {
      if (!changing.get()) {
        history.suppressHistory()
        changing.set(ids)
      }
      run(change)
    },
    settle,
    replace,
    setName: (next) => (name = next),
  }
}
