import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { translations } from '~/packages/core/translations'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { showToast } from '~/shared/ui/showToast'

export type CopySource = {
  /** In the photo. */
  source?: Point
  /** From there to the painted place, once it is settled. */
  offset?: Point
  /** The next press chooses it. */
  isPicking?: boolean
}

/**
 * How far a painted place lies from the one that the stamp copies; nothing while the press only chooses what to copy. Aligned,
 * the distance stays the same for all strokes that follow.
 */
export function copyOffset(editor: PhotoEditor, at: Point, isChoosing: boolean): Point | undefined {
  const { copySource, toolOptions } = editor
  const { source, offset, isPicking } = copySource.get()
  if (isChoosing || isPicking) {
    copySource.set({ source: at })
    return undefined
  }
  if (!source) {
    showToast({
      kind: 'info',
      title: translations.t('photos:clone.choose', 'Choose what to copy first: hold Alt and click there'),
    })
    return undefined
  }
  const next = toolOptions.get().isAligned && offset ? offset : { x: at.x - source.x, y: at.y - source.y }
  copySource.set({ source, offset: next })
  return next
}
