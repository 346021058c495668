import { persistThumbnailViaApi } from '~/modules/create/services/thumbnails/storeThumbnail'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import type { Observable } from '~/shared/editor/observable'
import { whenAtRest } from '~/shared/editor/saving/whenAtRest'
import { renderPhotoThumbnail } from './renderPhotoThumbnail'

/** Nobody looks at the lists while the person is still at work, but a new photo shall not stand there empty. */
const pause = 3000
const shortPause = 300

/** Gives a photo a new picture after saves that changed it. */
export function keepPicture(id: string, workspaceId: string, content: Observable<PhotoContent>, hasPicture: boolean) {
  let drawn: PhotoContent | undefined
  let giveUp: (() => void) | undefined
  const keep = async () => {
    giveUp?.()
    giveUp = undefined
    const photo = content.get()
    if (photo === drawn) return
    drawn = photo
    const picture = await renderPhotoThumbnail(photo.layers, photo.width, photo.height)
    if (picture) await persistThumbnailViaApi(id, picture, workspaceId)
  }
  return {
    afterSave() {
      giveUp?.()
      giveUp = whenAtRest(() => void keep(), hasPicture || drawn ? pause : shortPause)
    },
    /** Where a picture was still to be made. */
    onLeft() {
      if (giveUp) void keep()
    },
  }
}
