import type { DesignPage } from '~/shared/drawing/page/designPage'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import { isBlankPage } from '~/shared/drawing/page/isBlankPage'
import type { Design } from '~/shared/drawing/stored/design'
import { syncDesignToAssetLibrary } from '~/modules/create/services/store/syncDesignToAssetLibrary'
import { keepVersionThumbnail, persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'

/** Drawing a picture holds the page up for a moment: it waits until the person does. */
const pause = 6000

type Saved = {
  design: Design
  isReadOnly: boolean
  isGuest: boolean
  accessToken?: string
  firstPage: () => DesignPage | undefined
  version: () => number | null
}

/**
 * After saves, lists the design among the files and keeps the picture by which lists show it. A picture is made only of
 * a first page that looks different, or that came from a template and has none yet.
 */
export function keepPicture({ design, isReadOnly, isGuest, accessToken, firstPage, version }: Saved) {
  const begun = firstPage()
  const hasNone = !isReadOnly && !design.thumbnail_url && !!begun && !isBlankPage(begun)
  let shown = hasNone ? undefined : begun
  let giveUp: (() => void) | undefined
  let isListed = false

  async function keep(): Promise<void> {
    giveUp?.()
    const [page, versionNumber] = [firstPage(), version()]
    if (!page || page === shown || (versionNumber === null && !hasNone)) return
    shown = page
    try {
      const picture = await drawPagePicture(page)
      if (isGuest) await persistThumbnailViaApi(design.id, picture, design.workspace_id, accessToken)
      else await keepVersionThumbnail({ ...design, versionNumber }, picture)
    } catch (error) {
      console.warn('The picture of the design could not be made:', error)
    }
  }

  return {
    keep,
    afterSave() {
      if (!isListed && !isGuest) void syncDesignToAssetLibrary(design)
      isListed = true
      giveUp?.()
      giveUp = whenAtRest(() => void keep(), pause)
    },
  }
}
