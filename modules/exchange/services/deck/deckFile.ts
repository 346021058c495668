import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import type PptxGenJS from 'pptxgenjs'
import { spellingOf } from '~/packages/core/languages/spellingOf'

/** A paragraph says only once what it looks like, and before its words: strict readers refuse all else. */
const mendSlide = (markup: string) =>
  markup
    .replaceAll(/(<\/a:r>|<a:br\/>)<a:pPr\b(?:[^>]*\/>|.*?<\/a:pPr>)/gs, '$1')
    // A line is as high as its break, which would have letters of the usual size.
    .replaceAll(/<a:br\/>(?=<a:r>(<a:rPr\b(?:[^>]*\/>|.*?<\/a:rPr>)))/gs, '<a:br>$1</a:br>')
    .replaceAll(/(<a:pathLst>.*?<\/a:pathLst>)/gs, (paths) => paths.replaceAll(/>\s+</g, '><'))

/** Notes stand before the slides in the list of what a presentation holds. */
const mendStart = (markup: string) =>
  markup.replace(/(<p:sldIdLst>.*?<\/p:sldIdLst>)(<p:notesMasterIdLst>.*?<\/p:notesMasterIdLst>)/s, '$2$1')

/** The presentation as a file that is packed, whose markup is in order, and whose words are in a language. */
export async function deckFile(deck: PptxGenJS, language: string): Promise<Blob> {
  const written = await deck.write({ outputType: 'arraybuffer' })
  if (!(written instanceof ArrayBuffer)) throw new Error('The presentation could not be written')
  const parts = Object.entries(unzipSync(new Uint8Array(written))).filter(([name]) => !name.endsWith('/'))
  const mended = parts.map(([name, bytes]) => {
    if (name.startsWith('ppt/media/')) return [name, [bytes, { level: 0 as const }]] as const
    const markup = strFromU8(bytes)
    if (/^ppt\/slides\/[^/]+\.xml$/.test(name)) {
      const words = mendSlide(markup).replaceAll(' lang="en-US"', ` lang="${spellingOf(language)}"`)
      return [name, strToU8(words)] as const
    }
    return [name, name === 'ppt/presentation.xml' ? strToU8(mendStart(markup)) : bytes] as const
  })
  const type = 'application/vnd.openxmlformats-officedocument.presentationml.presentation'
  return new Blob([zipSync(Object.fromEntries(mended))], { type })
}
