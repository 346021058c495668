import { persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'
import type { Shown } from '~/modules/sheets/grid/cellLook'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import { paintBook } from './paintBook'

/** Nobody looks at the lists while the person is still at work. */
const pause = 3000

type Pictured = { id: string; workspace_id: string; accessToken?: string }

/** Gives a workbook a new picture after saves that changed its beginning. */
export function keepPicture({ id, workspace_id, accessToken }: Pictured, book: () => Shown) {
  let stored = ''
  let giveUp: (() => void) | undefined
  const keep = () => {
    giveUp?.()
    giveUp = undefined
    const picture = paintBook(book())
    if (!picture || picture === stored) return
    stored = picture
    void persistThumbnailViaApi(id, picture, workspace_id, accessToken)
  }
  return {
    afterSave() {
      giveUp?.()
      giveUp = whenAtRest(keep, pause)
    },
    /** Where a picture was still to be made. */
    onLeft() {
      if (giveUp) keep()
    },
  }
}
