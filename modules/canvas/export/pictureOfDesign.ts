import { loadWhole } from '~/modules/canvas/entry/importing/waitingFile'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import { isBlankPage } from '~/shared/drawing/page/isBlankPage'

const longest = 384

/** The first page of a design as it is stored now, small; nothing of an empty one. */
export async function pictureOfDesign(id: string): Promise<string | undefined> {
  const stored = await loadWhole(id, { isGlance: true })
  const [page] = await withFreshMedia(stored?.pages.slice(0, 1) ?? [], id)
  if (!page || isBlankPage(page)) return undefined
  const width = Math.round(longest * Math.min(1, page.width / page.height))
  return drawPagePicture(page, Math.max(1, width), undefined, 0.7)
}
