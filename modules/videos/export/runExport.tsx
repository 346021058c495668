import { lengthOf, type VideoProject } from '~/modules/videos/model/film'
import { translations } from '~/packages/core/translations'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { whileUnderWay } from '~/packages/core/boot/workUnderWay'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { saveWithFilePicker } from '~/shared/files/saveWithFilePicker'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { FilmExport } from './exportFilm'

export type ExportState =
  /** `left` in ms, once it can be told. */
  | { kind: 'running'; part: number; left?: number }
  /** Waits for somebody to save it. */
  | { kind: 'ready' }
  /** Somebody chooses where it shall go, or it is copied there. */
  | { kind: 'saving' }
  | { kind: 'saved' }
  /** Went to the downloads of the browser, which doesn't say what became of it. */
  | { kind: 'handed' }
  | { kind: 'failed' }

export type RunningExport = {
  /** "MP4, 1080p". */
  form: string
  picture?: string
  state: Observable<ExportState>
  save: () => Promise<void>
  close: () => Promise<void>
}

/** The browser reads a file for a while after it was handed over. */
const whileItIsRead = 120_000

/** For so long a saved file can be saved once more. */
const whileItIsOffered = 30_000

const unsaved = new Set<RunningExport>()
const askToStay = (event: BeforeUnloadEvent) => event.preventDefault()

function hold(one: RunningExport, isUnsaved: boolean): void {
  if (isUnsaved) unsaved.add(one)
  else unsaved.delete(one)
  if (unsaved.size > 0) window.addEventListener('beforeunload', askToStay)
  else window.removeEventListener('beforeunload', askToStay)
}

async function isGivenUp(kind: ExportState['kind']): Promise<boolean> {
  const { t } = translations
  if (kind === 'running')
    return askToConfirm({
      title: t('videos:export.cancelTitle', 'Cancel the export?'),
      text: t('videos:export.cancelText', 'What is written so far will be deleted. The video itself stays as it is.'),
      action: t('videos:export.cancelIt', 'Cancel export'),
    })
  if (kind !== 'ready' && kind !== 'saving') return true
  return askToConfirm({
    title: t('videos:export.discardTitle', 'Discard the file?'),
    text: t('videos:export.discardText', 'It is ready, but not saved yet.'),
    action: t('videos:export.discard', 'Discard'),
  })
}

type Named = { name: string; form: string; picture?: string; onSaved?: () => void }

/** Writes a film while the work goes on, and keeps a card in view until it is saved. */
export async function runExport(
  film: VideoProject,
  prepared: FilmExport,
  { name, form, picture, onSaved }: Named,
): Promise<void> {
  const state = createObservable<ExportState>({ kind: 'running', part: 0 })
  const id = crypto.randomUUID()
  const { addCard, removeToast } = await import('~/shared/ui/Toaster')
  let file: File | undefined
  let isClosed = false

  /** Asks where the file shall go. A closed dialog leaves it in the card; without one it goes to the downloads. */
  const offer = async (made: File) => {
    const former = state.get()
    state.set({ kind: 'saving' })
    const picked = isNativeShell() ? 'failed' : await saveWithFilePicker(made, name, made.type)
    if (isClosed) return
    if (picked === 'cancelled') return state.set(former)
    const handed = picked === 'failed' ? await saveBlobToDevice(made, name) : undefined
    if (handed?.cancelled) return state.set(former)
    state.set({ kind: !handed || handed.native ? 'saved' : 'handed' })
    onSaved?.()
    hold(running, false)
    // Whoever works on finds the corner free again.
    setTimeout(() => !isClosed && state.get().kind !== 'saving' && void running.close(), whileItIsOffered)
  }
  const running: RunningExport = {
    form,
    picture,
    state,
    save: async () => file && offer(file),
    async close() {
      const { kind } = state.get()
      if (!(await isGivenUp(kind))) return
      // It may have come to its end while the question was open.
      if (kind === 'running' && state.get().kind !== 'running') return
      isClosed = true
      hold(running, false)
      removeToast(id)
      await prepared.drop(kind === 'handed' ? whileItIsRead : 0)
    },
  }
  const { ExportCard } = await import('./ExportCard')
  addCard(id, <ExportCard running={running} />)
  hold(running, true)

  const begun = performance.now()
  const length = lengthOf(film)
  const tell = (part: number) => {
    const passed = performance.now() - begun
    const isKnown = passed > 2000 && part > 0 && length > 0
    state.set({ kind: 'running', part, left: isKnown ? (passed / part) * (1 - part) : undefined })
  }
  try {
    file = await whileUnderWay(() => prepared.write(tell))
    state.set({ kind: 'ready' })
    await offer(file)
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return
    console.warn('[videos] The export has failed:', error)
    state.set({ kind: 'failed' })
    hold(running, false)
    await prepared.drop()
  }
}
