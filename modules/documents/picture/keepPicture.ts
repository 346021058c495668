import type { Editor } from '@tiptap/core'
import {
  updateVersionThumbnailUrl,
  uploadVersionThumbnailToStorage,
} from '~/modules/create/services/thumbnails/storeThumbnail'
import { writeText } from '~/modules/documents/body/writeText'
import type { DocumentPageSettings } from '~/modules/documents/services/pageSettings'
import { whenAtRest } from '~/shared/editor/saving/whenAtRest'
import { drawFirstPage } from './drawFirstPage'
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
  version: () => number | null
}

/** Makes a new picture of the document after saves that changed its first page. */
export function keepPicture({ id, workspaceId, editor, settings, version }: Pictured) {
  const firstPage = () => {
    const { doc } = editor.state
    const end = editor.storage.pageBreakSpacer.pages.get().breaks[0]?.position ?? enough
    return writeText(doc.cut(0, Math.min(Math.floor(end), doc.content.size)))
  }
  let shown: string | undefined
  let giveUp: (() => void) | undefined

  async function keep(): Promise<void> {
    giveUp?.()
    giveUp = undefined
    const [text, number] = [firstPage(), version()]
    if (text === shown || number === null) return
    shown = text
    const picture = await drawFirstPage(text, settings())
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
    onLeft: () => void (giveUp && keep()),
  }
}
