import type { Editor } from '@tiptap/core'
import { openText } from '~/modules/documents/body/openText'
import { layOutPages, PageBreakSpacer } from '~/modules/documents/pages/pageBreaks'
import { pageGeometry } from '~/modules/documents/pages/pageGeometry'
import { loadTypesetter } from '~/shared/writing/document/equations'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { textRules } from '~/shared/writing/document/textStyles'
import { FieldPlace } from './fieldPlaces'
import { openBackstage } from '~/modules/exchange/services/pdf/backstage'
import '~/modules/documents/screen/stage.css'
// Without it a line that ends with a field is higher here than on paper.
import '~/shared/writing/writing.css'
import { documentFonts, fontImport } from '~/packages/core/documents/webFonts'

const frames = (count: number): Promise<void> =>
  new Promise((resolve) => {
    const next = (left: number) => void requestAnimationFrame(() => (left > 1 ? next(left - 1) : resolve()))
    next(count)
  })

/** Gives a text the measures of its paper. */
export function setPaper(element: HTMLElement, settings: DocumentPageSettings): void {
  const { top, bottom, left, right, contentAreaHeight } = pageGeometry(settings)
  const measures = { top, bottom, left, right, height: contentAreaHeight }
  for (const [side, length] of Object.entries(measures)) element.style.setProperty(`--page-${side}`, `${length}px`)
}

/** Pictures that do not know their size have none before they are there, and the pages end elsewhere. */
export async function awaitPictures({ view, storage }: Editor): Promise<void> {
  const waiting = [...view.dom.querySelectorAll('img')].filter((image) => !image.style.aspectRatio && !image.complete)
  if (waiting.length === 0) return
  for (const image of waiting) image.loading = 'eager'
  await Promise.all(waiting.map((image) => image.decode().catch(() => undefined)))
  storage.pageBreakSpacer.plan(true)
  await frames(2)
}

/** Lays a text out on its pages, where nobody sees it. Close it when it is not needed any more. */
export async function layOutAgain(
  html: string,
  settings: DocumentPageSettings,
): Promise<{ editor: Editor; close: () => void }> {
  const stage = await openBackstage()
  const styles = document.createElement('style')
  // What the browser leaves out of view keeps the heights that it had before its typefaces came.
  const isWhole = `.is-whole .ProseMirror > section { content-visibility: visible !important }`
  styles.textContent = `${fontImport(documentFonts)}\n${textRules('.document-text')}\n${isWhole}`
  const place = document.createElement('div')
  place.className = 'document-text is-whole relative'
  setPaper(place, settings)
  stage.append(styles, place)
  if (html.includes('data-latex')) await loadTypesetter().catch(() => undefined)
  const editor = openText(html, { extensions: [PageBreakSpacer, FieldPlace], editable: false })
  editor.mount(place)
  layOutPages(editor, settings)
  await frames(2)
  // Words are as wide as they will stay only in their own typefaces.
  await document.fonts.ready
  editor.storage.pageBreakSpacer.plan(true)
  await frames(2)
  await awaitPictures(editor)
  const close = () => {
    editor.destroy()
    stage.remove()
  }
  return { editor, close }
}
