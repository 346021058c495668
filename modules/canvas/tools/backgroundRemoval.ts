import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { cutOut } from '~/modules/create/services/background/cutOut'
import type { TellProgress } from '~/modules/create/services/background/removeBackgroundOnDevice'
import { NoBackgroundService } from '~/modules/create/services/background/removeBackgroundRemote'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { createObservable } from '~/shared/editor/observable'
import { showToast } from '~/shared/ui/showToast'
import { setPicture } from './setPicture'

export type Removal = { /** Unknown while the server works. */ percent?: number; text: Text; cancel: () => void }

/** What is under way, by the element whose picture it is. It goes on while another page is open. */
export const removals = createObservable<ReadonlyMap<string, Removal>>(new Map())

const asking = text('editor:background.removing', 'Removing the background…')
const storing = text('editor:background.storing', 'Saving the image…')
const { t } = translations

const reasonOf = (error: unknown) =>
  error instanceof NoBackgroundService
    ? t(
        'editor:background.noService',
        'Only a plain background can be removed here, because no service for others is set up. The image stays as it is.',
      )
    : t('editor:background.kept', 'The image stays as it is. Try again in a moment.')

/** What stays with a cut-out, so that parts of it can be brought back. An address that ends is no way to it. */
export const wholePictureOf = ({ cutOutOf, imageStorageKey, imageSrc, src }: Partial<CanvasElement> = {}) =>
  cutOutOf ?? (imageStorageKey ? { imageStorageKey } : { imageSrc: imageSrc ?? src })

/** Cuts out what the picture of an element shows. The element keeps what it has until the new picture is stored. */
export async function removeBackground(editor: CanvasEditor, id: string): Promise<void> {
  const { store } = editor.design
  const before = store.find(id)
  if (!before || removals.get().has(id)) return
  let isAborted = false
  const show = (removal?: Omit<Removal, 'cancel'>) => {
    const next = new Map(removals.get())
    if (removal) next.set(id, { ...removal, cancel })
    else next.delete(id)
    removals.set(next)
  }
  const cancel = () => {
    isAborted = true
    show()
  }
  async function keep(picture: File): Promise<void> {
    // Another picture may have been chosen since.
    if (store.find(id)?.imageSrc !== before?.imageSrc) return
    const also = { cutOutOf: wholePictureOf(before) }
    const problem = await setPicture(editor, [id], picture, { isWanted: () => !isAborted, also })
    if (problem !== 'not stored' || isAborted) return
    showToast({
      kind: 'error',
      title: t('editor:picture.notStored', 'The image could not be saved'),
      text: t('editor:background.original', 'The original is still there.'),
      action: { label: t('editor:picture.tryAgain', 'Try again'), onClick: () => void keep(picture) },
    })
  }
  show({ text: asking })
  try {
    const tell: TellProgress = (percent, words) => !isAborted && show({ percent, text: words })
    const blob = await cutOut(resolveMediaSrc(before.imageSrc ?? before.src), tell, () => isAborted)
    if (isAborted) return
    show({ percent: 95, text: storing })
    await keep(new File([blob], 'bg-removed.png', { type: 'image/png' }))
  } catch (error) {
    if (isAborted) return
    console.warn('[bg-removal]', error)
    const title = t('editor:background.failed', 'The background could not be removed')
    showToast({ kind: 'error', title, text: reasonOf(error), duration: 10_000 })
  } finally {
    if (!isAborted) show()
  }
}
