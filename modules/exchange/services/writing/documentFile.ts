import { embeddedFile } from '~/shared/drawing/page/embeddedFiles'
import { acceptSuggestions } from '~/shared/writing/document/acceptSuggestions'
import { alignTabs } from '~/shared/writing/document/alignTabs'
import { withSides } from '~/shared/writing/document/blockSides'
import { documentPage } from '~/shared/writing/document/documentPage'
import { withDrawnEquations } from '~/shared/writing/document/equations'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import type { DocumentSnapshot } from './snapshot'
import { writeText } from './writeText'

export type TextForm = 'html' | 'markdown' | 'text'

const kinds: Record<TextForm, { ending: string; type: string }> = {
  html: { ending: 'html', type: 'text/html' },
  markdown: { ending: 'md', type: 'text/markdown' },
  text: { ending: 'txt', type: 'text/plain' },
}

/** A text with its pictures written into it: whoever opens the file may not reach this address. */
async function withOwnPictures(html: string): Promise<{ html: string; missing: number }> {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const pictures = [...body.querySelectorAll<HTMLImageElement>('img[src^="/"], img[src^="http"]')]
  let missing = 0
  await Promise.all(
    pictures.map(async (picture) => {
      // One that is gone stays out, and the text is still good.
      const file = await embeddedFile(picture.getAttribute('src') ?? '').catch(() => undefined)
      if (file) picture.src = file
      else missing += 1
    }),
  )
  return { html: body.innerHTML, missing }
}

export type WrittenFile = {
  name: string
  type: string
  content: string
  /** Pictures that could not be loaded. */ missing: number
}

/** A document as a file of words, with all that was suggested in it. */
export async function documentFile(document: DocumentSnapshot, form: TextForm): Promise<WrittenFile> {
  const { title, language, settings } = document
  const { ending, type } = kinds[form]
  const file = { name: `${fileNameOf(title, 'document')}.${ending}`, type, missing: 0 }
  const text = cleanHtml(acceptSuggestions(document.html))
  if (form !== 'html') return { ...file, content: writeText(text, form) }
  const { html, missing } = await withOwnPictures(text)
  const drawn = withSides(alignTabs(await withDrawnEquations(html), settings.marginLeft))
  const page = documentPage({ name: title, html: drawn, language, settings })
  return { ...file, missing, content: page }
}
