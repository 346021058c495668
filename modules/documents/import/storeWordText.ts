import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import type { Design } from '~/shared/drawing/stored/design'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import type { WordText } from '~/modules/exchange/services/word/readWord'
import type { TextComment } from '~/modules/exchange/services/writing/snapshot'
import { wordsIn } from '~/packages/core/documents/wordsIn'
import { backendClient } from '~/packages/db/backendClient'
import { cleanHtml } from '~/shared/markup/cleanMarkup'

const sideBySide = 5

/** Stores the pictures of a text and puts their addresses into it. Those that could not be stored stay out. */
async function withStoredPictures(
  { html, pictures }: WordText,
  workspaceId: string,
  onStored: (share: number) => void,
) {
  const waiting = [...pictures]
  const addresses = new Map<string, string>()
  let tried = 0
  async function upload(): Promise<void> {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const [address, picture] = next
      // oxlint-disable-next-line no-await-in-loop
      const stored = await uploadDocumentImage(picture, workspaceId).catch((error) => console.warn('[import]', error))
      if (stored) addresses.set(address, stored)
      tried += 1
      onStored(tried / pictures.size)
    }
  }
  await Promise.all(Array.from({ length: sideBySide }, upload))
  const lost = pictures.size - addresses.size
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const image of body.querySelectorAll<HTMLImageElement>('img[src^="/word-picture-"]')) {
    const address = addresses.get(image.getAttribute('src') ?? '')
    if (address) image.setAttribute('src', address)
    else (image.closest('[data-image-wrapper]') ?? image).remove()
  }
  return { html: body.innerHTML, lost }
}

const commentRows = (comments: TextComment[]) =>
  comments.flatMap(({ passageId, text, author, date, isResolved, replies }) => {
    const id = crypto.randomUUID()
    const created = (moment: string) => (Number.isNaN(Date.parse(moment)) ? null : moment)
    return [
      {
        id,
        content: text,
        author_name: author,
        element_id: passageId,
        resolved: isResolved,
        created_at: created(date),
      },
      ...replies.map((reply) => ({
        id: crypto.randomUUID(),
        parent_id: id,
        content: reply.text,
        author_name: reply.author,
        created_at: created(reply.date),
      })),
    ]
  })

/** The text as its editor writes it: visitors and files get it as it is stored, whether anybody has changed it or not. */
function asWritten(html: string): string {
  const editor = openText(html)
  const written = writeText(editor.state.doc)
  editor.destroy()
  return written
}

/** Makes a document of what was read, with its pictures and comments. Answers how many pictures could not be stored. */
export async function storeWordText(
  text: WordText,
  document: Design,
  onProgress: (share: number) => void,
): Promise<number> {
  const { html, lost } = await withStoredPictures(text, document.workspace_id, onProgress)
  const page_settings = normalizePageSettings(text.settings)
  const content = asWritten(cleanHtml(html))
  const word_count = wordsIn(documentContentToHtml(content).plainText)
  await saveAsProject(document.id, document.name, document, { content, page_settings }, { page_settings, word_count })
  if (text.comments.length > 0) {
    const told = { p_design_id: document.id, p_comments: commentRows(text.comments) }
    await backendClient.rpc('import_comments', told).throwOnError()
  }
  return lost
}
