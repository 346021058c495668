import { persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'
import { captureHtmlThumbnail } from '~/shared/drawing/media/captureThumbnail'
import { fontRulesFor } from '~/shared/fonts/pictureFonts'
import { whenAtRest } from '~/shared/editor/saving/whenAtRest'

/** Nobody looks at the lists while the person is still at work. */
const pause = 3000

type Pictured = { id: string; workspace_id: string; accessToken?: string }

/** Gives a project the picture of a page; answers its address, or null where there is none. */
export async function drawPagePicture(
  { id, workspace_id, accessToken }: Pictured,
  { html, css }: { html: string; css: string },
  containerWidth = 1280,
): Promise<string | null> {
  const picture = await captureHtmlThumbnail(html, css, {
    containerWidth,
    // Cards show it about half as wide, and dense screens need twice the dots.
    maxWidth: 800,
    fontRules: await fontRulesFor(css + html),
  })
  return picture ? persistThumbnailViaApi(id, picture, workspace_id, accessToken) : null
}

/** Gives a project a new picture after saves that changed its first page. */
export function keepPagePicture(
  project: Pictured,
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
    await drawPagePicture(project, { html, css }, containerWidth)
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
