import { type Editor, Extension } from '@tiptap/core'
import { Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'

type Change = { add?: Decoration[]; at?: number; remove?: object }

const key = new PluginKey<DecorationSet>('uploads')

/** Holds the places of files that are on their way. They stand on the page only, never in the text that is stored. */
export const Uploads = Extension.create({
  name: 'uploads',
  addProseMirrorPlugins: () => [
    new Plugin<DecorationSet>({
      key,
      state: {
        init: () => DecorationSet.empty,
        apply(tr, frames) {
          const moved = frames.map(tr.mapping, tr.doc)
          const { add, remove }: Change = tr.getMeta(key) ?? {}
          if (add) return moved.add(tr.doc, add)
          return remove ? moved.remove(moved.find(undefined, undefined, ({ file }) => file === remove)) : moved
        },
      },
      props: { decorations: (state) => key.getState(state) },
    }),
  ],
})

function drawFrame(file: File): HTMLElement {
  const frame = document.createElement('div')
  frame.className = 'upload-frame'
  frame.setAttribute('role', 'progressbar')
  frame.setAttribute('aria-label', file.name)
  frame.textContent = file.name
  return frame
}

/** A file was on its way, and nothing of it moved any more. */
export class UploadTimedOut extends Error {
  override name = 'UploadTimedOut'
}

/**
 * Has several files wait for as long as any of them moves: they share a line, on which browsers let only some go at a time.
 * `onProgress` tells of a move.
 */
function createPatience(timeoutMs: number) {
  const waiting = new Set<() => void>()
  let timer: ReturnType<typeof setTimeout> | undefined
  const giveUp = () => {
    for (const end of waiting) end()
    waiting.clear()
  }
  const onProgress = () => {
    clearTimeout(timer)
    if (waiting.size > 0) timer = setTimeout(giveUp, timeoutMs)
  }
  const inTime = <T>(work: Promise<T>): Promise<T> =>
    new Promise((resolve, reject) => {
      const end = () => reject(new UploadTimedOut())
      waiting.add(end)
      onProgress()
      void work.then(resolve, reject).finally(() => {
        waiting.delete(end)
        onProgress()
      })
    })
  return { inTime, onProgress }
}

type Uploading<Stored> = {
  files: File[]
  /** Where they come in; what is written meanwhile moves the place along. */
  at: number
  /** Stores a file, and tells whenever some more of it has gone. */
  upload: (file: File, onProgress: () => void) => Promise<Stored>
  /** Puts what was stored in its place, within this change. */
  insert: (tr: Transaction, at: number, stored: Stored) => void
  onFailed: (file: File, error: unknown) => void
  /** For how long nothing may move. */
  timeoutMs?: number
}

/**
 * Uploads files while the person goes on writing, each into a frame of its own. They come into the text in their order, as
 * soon as they are there. A frame whose surroundings are deleted takes its file with it, and one that failed leaves nothing. What
 * arrives after it was given up stays out.
 */
export async function uploadIntoPlaceholder<Stored>(
  editor: Editor,
  { files, at, upload, insert, onFailed, timeoutMs = 60_000 }: Uploading<Stored>,
): Promise<void> {
  const frames = files.map((file) => Decoration.widget(at, () => drawFrame(file), { file, side: 1, key: file.name }))
  editor.view.dispatch(editor.state.tr.setMeta(key, { add: frames } satisfies Change))
  const { inTime, onProgress } = createPatience(timeoutMs)
  const uploads = files.map(async (file) => ({ file, stored: await inTime(upload(file, onProgress)) }))
  // They are waited for one after another: an earlier one that fails later must not go unheard meanwhile.
  for (const one of uploads) one.catch(() => undefined)
  for (const [index, file] of files.entries()) {
    let stored: Stored | undefined
    try {
      // oxlint-disable-next-line no-await-in-loop -- they keep their order
      stored = (await uploads[index])?.stored
    } catch (error) {
      onFailed(file, error)
    }
    if (editor.isDestroyed) return
    const [frame] = key.getState(editor.state)?.find(undefined, undefined, (spec) => spec.file === file) ?? []
    const tr = editor.state.tr.setMeta(key, { remove: file } satisfies Change)
    if (frame && stored !== undefined) insert(tr, frame.from, stored)
    editor.view.dispatch(tr)
  }
}
