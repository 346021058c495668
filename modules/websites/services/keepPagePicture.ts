import { persistThumbnailViaApi } from '~/modules/create/services/thumbnails/storeThumbnail'
import { captureHtmlThumbnail } from '~/shared/drawing/media/captureThumbnail'
import { whenAtRest } from '~/shared/editor/saving/whenAtRest'

/** Nobody looks at the lists while the person is still at work. */
const pause = 3000

/** Gives a project a new picture after saves that changed its first page. */
export function keepPagePicture(
  { id, workspace_id, accessToken }: { id: string; workspace_id: string; accessToken?: string },
  firstPage: () => { html: string; css: string } | undefined,
  containerWidth = 1280,
) {
  let drawn = ''
  let giveUp: (() => void) | undefined
  const keep = async () => {
    giveUp?.()
    giveUp = undefined
    const { html = '', css = '' } = firstPage() ?? {}
    if (html + css === drawn) return
    drawn = html + css
    const picture = await captureHtmlThumbnail(html, css, { containerWidth, maxWidth: 480 })
    if (picture) await persistThumbnailViaApi(id, picture, workspace_id, accessToken)
  }
  return {
    afterSave() {
      giveUp?.()
      giveUp = whenAtRest(() => void keep(), pause)
    },
    /** Where a picture was still to be made. */
    onLeft() {
      if (giveUp) void keep()
    },
  }
}
