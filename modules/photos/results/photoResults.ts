import { commonPixels } from '~/modules/photos/compositor/layerPaintBounds'
import { addLayers, changeChosen } from '~/modules/photos/document/layerCommands'
import { findLayer, pathTo } from '~/modules/photos/model/layerTree'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { showToast } from '~/shared/ui/showToast'

export type MockupJob = { status: 'pending' | 'running' | 'completed' | 'failed'; error?: string }

/** What was made, ready to become a layer. */
export type MadePicture = {
  src: string
  width: number
  height: number
  /** Its place in the photo; without one it is laid in the middle. */
  box?: Box
  /** The layer on which it lies; without one, on all of them. */
  above?: string
  /** How it looks there, as a small data URL. */
  imageUrl: string
  /** Drawn from the built-in scenes, by no AI. */
  isComposed?: boolean
}

/** Something that was removed, filled in or made. It stays in the list until the photo is closed. */
export type PhotoResult = MockupJob & {
  id: string
  /** In words, as the list names it. */
  prompt: string
  timestamp: number
  /** How much of the work is done, from 0 to 1, where that is known. */
  share?: number
  /** Results for the same place stand in for each other. */
  place: string
  made?: MadePicture
  again: () => void
  cancel: () => void
}

type Work = (signal: AbortSignal, note: (status: 'running', share?: number) => void) => Promise<MadePicture>

type Wish = {
  kind: 'remove' | 'inpaint' | 'mockup'
  prompt: string
  place?: string
  /** The first one for a place is laid there at once. */
  isPlaced?: boolean
  /** Another try gets another number. */
  work: (attempt: number) => Work
}

const label: Text = text('photos:step.result', 'Add result')

const cancelled = () => translations.t('photos:results.cancelled', 'You canceled it')

function changeResult({ results }: PhotoEditor, id: string, next: Partial<PhotoResult>): void {
  results.set(results.get().map((one) => (one.id === id ? { ...one, ...next } : one)))
}

/** For each place the layer that shows a result there. */
const layersOfPlaces = new WeakMap<PhotoEditor, Map<string, string>>()

/** Puts a result into the photo: in the stead of another one for the same place, else as a new layer. */
export function takeResult(editor: PhotoEditor, { made, place, prompt }: PhotoResult): void {
  if (!made) return
  const { photo, run, placePictures } = editor
  const { src, width, height, box, above } = made
  if (!box) {
    placePictures([{ name: prompt, src, width, height }])
    showToast({
      title: translations.t('editor:photoEditor.addedNameAsLayer', 'Added "{{name}}" as layer', { name: prompt }),
    })
    return
  }
  const known = layersOfPlaces.get(editor) ?? new Map<string, string>()
  layersOfPlaces.set(editor, known)
  const content = photo.content.get()
  const layer = findLayer(content.layers, known.get(place))
  if (layer) {
    const changed = changeChosen(content, new Set([layer.id]), label, (one) => ({
      ...one,
      src,
      bounds: box,
      painted: undefined,
    }))
    run({ ...changed, chosen: new Set([layer.id]) })
    return
  }
  const added = newLayer(prompt, box, { src })
  known.set(place, added.id)
  run({ ...addLayers(content, [added], above), label })
}

/**
 * What a layer shows here: itself, or what was laid over it to remove or fill something. Whatever comes onto it lies on that,
 * too.
 */
export function shownOver(editor: PhotoEditor, base: PhotoLayer, part: Box): PhotoLayer {
  const { layers } = editor.photo.content.get()
  const laid = new Set(layersOfPlaces.get(editor)?.values())
  const [own] = pathTo(layers, base.id)
  const above = layers.slice(0, own ? layers.indexOf(own) : 0)
  return above.find(({ id, bounds }) => laid.has(id) && commonPixels(bounds, part)) ?? base
}

/** Which result a place shows just now. */
export const isTaken = (editor: PhotoEditor, { place, made }: PhotoResult): boolean => {
  const id = layersOfPlaces.get(editor)?.get(place)
  return made !== undefined && findLayer(editor.photo.content.get().layers, id)?.src === made.src
}

const isWaiting = ({ status }: MockupJob) => status === 'pending' || status === 'running'

/** Nobody is there any more to take what is still being made. */
export const giveUpResults = ({ results }: PhotoEditor): void =>
  results
    .get()
    .filter(isWaiting)
    .forEach(({ cancel }) => cancel())

/** Begins something that takes a while. The person goes on meanwhile, and finds it in the list. */
export function startResult(editor: PhotoEditor, wish: Wish, attempt = 1): Promise<PhotoResult | undefined> {
  const { kind, prompt, place = crypto.randomUUID(), isPlaced, work } = wish
  const timestamp = Date.now()
  const id = `${kind}_${timestamp}_${attempt}`
  const ending = new AbortController()
  const again = () => void startResult(editor, { ...wish, place }, attempt + 1)
  const cancel = () => {
    ending.abort()
    changeResult(editor, id, { status: 'failed', error: cancelled() })
  }
  const started: PhotoResult = { id, prompt, timestamp, place, status: 'pending', again, cancel }
  editor.results.set([started, ...editor.results.get()])
  const note = (status: 'running', share?: number) =>
    !ending.signal.aborted && changeResult(editor, id, { status, share })
  return work(attempt)(ending.signal, note).then(
    (made) => {
      if (ending.signal.aborted) return undefined
      changeResult(editor, id, { status: 'completed', made })
      const done = { ...started, made }
      if (isPlaced && attempt === 1) takeResult(editor, done)
      return done
    },
    (error: unknown) => {
      if (ending.signal.aborted) return undefined
      console.warn('A result could not be made:', error)
      const failed = translations.t('editor:aiMockup.toastFailed', 'Generation failed')
      const reason = (error instanceof Error && error.message) || failed
      changeResult(editor, id, { status: 'failed', error: reason })
      showToast({
        kind: 'error',
        title: reason,
        action: { label: translations.t('photos:results.show', 'Show'), onClick: () => openPanel('mockup') },
      })
      return undefined
    },
  )
}
