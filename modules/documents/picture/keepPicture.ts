import type { Editor } from '@tiptap/core'
import { updateVersionThumbnailUrl, uploadVersionThumbnailToStorage } from '~/shared/editor/thumbnails/storeThumbnail'
import { writeText } from '~/modules/documents/body/writeText'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import { drawFirstPage, type FirstPage, lookOfPage } from './drawFirstPage'
import { saveDocumentThumbnail } from './saveDocumentThumbnail'

/** Drawing a picture holds the page up for a moment: it waits until the person does. */
const pause = 6000
/** Fill any page, where it is not known how much stands on the first one. */
const enough = 6000

type Pictured = {
  id: string
  workspaceId: string
  editor: Editor
  settings: () => DocumentPageSettings
  /** What it is called now. */
  title: () => string
  version: () => number | null
}

/** Makes a new picture of the document after saves that changed its first page. */
export function keepPicture({ id, workspaceId, editor, settings, title, version }: Pictured) {
  const firstPage = (): FirstPage => {
    const { doc } = editor.state
    const { breaks, sheets, count } = editor.storage.pageBreakSpacer.pages.get()
    const end = breaks[0]?.position ?? enough
    const text = writeText(doc.cut(0, Math.min(Math.floor(end), doc.content.size)))
    // Its section may have margins of its own.
    return { text, settings: sheets[0]?.pages.settings ?? settings(), title: title(), pages: Math.max(1, count) }
  }
  let shown: string | undefined
  let giveUp: (() => void) | undefined

  async function keep(): Promise<void> {
    giveUp?.()
    giveUp = undefined
    const [page, number] = [firstPage(), version()]
    // Header, footer and watermark change it as well as the text.
    const look = lookOfPage(page)
    if (look === shown || number === null) return
    shown = look
    const picture = await drawFirstPage(page)
    if (!picture) return
    await saveDocumentThumbnail(id, picture, workspaceId)
    const address = await uploadVersionThumbnailToStorage(id, number, picture, workspaceId)
    if (address) await updateVersionThumbnailUrl(id, number, address)
  }
  return {
    afterSave() {
      giveUp?.()
      giveUp = whenAtRest(() => void keep(), pause)
    },
    /** Where a picture was still to be made. */
    async keepWaiting() {
      if (giveUp) await keep()
    },
  }
}
