import { directionOf } from '~/packages/core/languages/directionOf'
import { languageOfTag } from '~/packages/core/languages/formats'
import { persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'
import { captureHtmlThumbnail } from '~/shared/drawing/media/captureThumbnail'
import { fontRulesFor } from '~/shared/fonts/pictureFonts'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'

/** Nobody looks at the lists while the person is still at work. */
const pause = 3000

/** With a `language` it is read in the direction of that; of an empty one in that of the person, as in the editor. */
type PicturedPage = { html: string; css: string; language?: string }

type Pictured = { id: string; workspace_id: string; accessToken?: string }

/** A page as lists show it, as a JPEG data URL; nothing where there is nothing to see. */
export async function pictureOfPage(
  { html, css, language }: PicturedPage,
  containerWidth = 1280,
): Promise<string | undefined> {
  const picture = await captureHtmlThumbnail(html, css, {
    containerWidth,
    direction: language === undefined ? 'ltr' : directionOf(languageOfTag(language || document.documentElement.lang)),
    // Cards show it about half as wide, and dense screens need twice the dots.
    maxWidth: 800,
    fontRules: await fontRulesFor(css + html),
  })
  return picture ?? undefined
}

/** Gives a project the picture of a page; answers its address, or null where there is none. */
export async function drawPagePicture(
  { id, workspace_id, accessToken }: Pictured,
  page: PicturedPage,
  containerWidth?: number,
): Promise<string | null> {
  const picture = await pictureOfPage(page, containerWidth)
  return picture ? persistThumbnailViaApi(id, picture, workspace_id, accessToken) : null
}

/** Gives a project a new picture after saves that changed its first page. */
export function keepPagePicture(project: Pictured, firstPage: () => PicturedPage | undefined, containerWidth = 1280) {
  let drawn = ''
  let giveUp: (() => void) | undefined
  const keep = async () => {
    giveUp?.()
    giveUp = undefined
    const { html = '', css = '', language } = firstPage() ?? {}
    const now = `${html}${css}${language}`
    if (now === drawn) return
    drawn = now
    await drawPagePicture(project, { html, css, language }, containerWidth)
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
