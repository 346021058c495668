import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { ImportProgress } from './fileImport'
import type { Point } from '~/shared/drawing/page/element'
import { tellLoss } from '~/modules/exchange/services/importing/importProblems'
import { translations } from '~/packages/core/translations'

/** What is larger than the page is scaled to this share of it. */
const fittingShare = 0.8
/** What comes from a library is at least so large: signs are often drawn in a square of a few pixels. */
export const librarySide = 0.25

/** A file that is read at once needs no word about it. */
const patience = 300

export const isSvgText = (text: string): boolean =>
  /^\s*(<\?xml|<!doctype svg|<!--|<svg[\s>])/i.test(text) &&
  /<svg[\s>]/i.test(text) &&
  /<\/svg>\s*$|\/>\s*$/i.test(text)

/** Reads a drawing whose shapes are to come onto the page. Work goes on meanwhile, and the person can stop it. */
export async function readDrawing(
  editor: CanvasEditor,
  markup: string,
  name: string,
  at?: Point,
  least = 0,
): Promise<'broken' | 'not stored' | (() => void) | undefined> {
  const { t } = translations
  const { importing } = editor
  const [page, place, begun] = [editor.pageBox(), editor.placeNow(), performance.now()]
  const stopping = new AbortController()
  const { signal } = stopping
  let shown: ImportProgress | undefined
  const tell = (share: number) => {
    // Another file may be on its way already.
    if (performance.now() - begun < patience || importing.get() !== shown) return
    const message = t('editor:canvasDrop.importingSvg', 'Importing SVG...')
    shown = { name, percent: Math.round(share * 100), message, stop: () => stopping.abort() }
    importing.set(shown)
  }
  const scaleOf = (width: number, height: number) => {
    const scale = Math.min(page.width / width, page.height / height)
    return scale < 1 ? scale * fittingShare : Math.max(1, scale * least)
  }
  try {
    const { convertSvgForCanvasDrop } = await import('~/shared/drawing/svg/convertSvg')
    const found = await convertSvgForCanvasDrop(markup, 0, 0, {
      scaleOf,
      signal,
      onProgress: (share) => tell(share * 0.8),
    })
    if (!found.length) return 'broken'
    const { storePictures } = await import('~/shared/drawing/svg/storePictures')
    const { elements, leftOut } = await storePictures(found, editor.storeMedia)
    signal.throwIfAborted()
    tellLoss({ pictures: leftOut })
    return () => void editor.addTogether(elements, place, at)
  } catch (error) {
    if (signal.aborted) return undefined
    console.warn('Failed to import file:', error)
    return error instanceof Error && error.name === 'PictureNotStored' ? 'not stored' : 'broken'
  } finally {
    if (shown && importing.get() === shown) importing.set(undefined)
  }
}
