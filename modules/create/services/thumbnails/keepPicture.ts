import type { Observable } from '~/shared/editor/observable'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import { persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'

/** Nobody looks at the lists while the person is still at work, but a new project shall not stand there empty. */
const pause = 3000
const shortPause = 300

type Kept<Content> = {
  id: string
  workspaceId: string
  content: Observable<Content>
  hasPicture: boolean
  /** A JPEG data URL; nothing where there is nothing to see. */
  draw: (content: Content) => Promise<string | null | undefined>
}

/** Gives a project a new picture after saves that changed it. */
export function keepPicture<Content>({ id, workspaceId, content, hasPicture, draw }: Kept<Content>) {
  let drawn: Content | undefined
  let giveUp: (() => void) | undefined
  const keep = async () => {
    giveUp?.()
    giveUp = undefined
    const now = content.get()
    if (now === drawn) return
    drawn = now
    const picture = await draw(now)
    if (picture) await persistThumbnailViaApi(id, picture, workspaceId)
  }
  /** Where one was still to be made. */
  const keepWaiting = async () => {
    if (giveUp) await keep()
  }
  return {
    keepWaiting,
    onLeft: () => void keepWaiting(),
    afterSave() {
      giveUp?.()
      giveUp = whenAtRest(() => void keep(), hasPicture || drawn ? pause : shortPause)
    },
  }
}
