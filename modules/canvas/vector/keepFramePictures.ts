import type { StageView } from '~/modules/canvas/stage/stageView'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import type { FramePictures } from './framePictures'
import { pictureNames } from './pictureNames'
import type { VectorRenderer } from './VectorRenderer'

/** So long nobody touches anything before the first picture is drawn, and before each of the others. */
const [pause, breath] = [15_000, 300]

/** Stores pictures of frames that look different, for the next time that somebody opens the canvas. Gives back how to end it. */
export function keepFramePictures(view: StageView, renderer: VectorRenderer, frames: FramePictures): () => void {
  const { store, state } = view.design
  let giveUp: () => void
  let isOver = false

  async function keep(): Promise<void> {
    const pages = store.pages.get()
    const page = store.page(state.get().pageId)
    const isSame = () => !isOver && store.pages.get() === pages
    const names = page && pictureNames(page)
    if (!names?.size) return
    const isDone = await frames.keep(names, async (id) => {
      await new Promise<void>((resolve) => (giveUp = whenAtRest(resolve, breath)))
      const picture = isSame() ? await renderer.drawFrame(id) : undefined
      return isSame() ? picture : undefined
    })
    // What has changed since has asked for it by itself.
    if (!isDone && isSame()) wait()
  }

  function wait(): void {
    giveUp?.()
    giveUp = whenAtRest(() => void keep(), pause)
  }
  const stop = store.pages.subscribe(wait)
  wait()
  return () => {
    isOver = true
    stop()
    giveUp()
  }
}
