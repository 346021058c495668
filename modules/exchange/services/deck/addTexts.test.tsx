/*
 * Sends two right-aligned paragraphs, one English and one Arabic, through linesOf and deckFile,
 * then unzips the slide to see that only the Arabic one is marked rtl.
 */
import { strFromU8, unzipSync } from 'fflate'
import PptxGenJS from 'pptxgenjs'
import { expect, it } from 'vitest'
import { linesOf } from './addTexts'
import { deckFile } from './deckFile'

it('says which paragraphs are read from the right', async () => {
  const deck = new PptxGenJS()
  const look = { family: 'Golos Text', weight: 400, isItalic: false, size: 20 }
  const ink = { color: { r: 0, g: 0, b: 0 }, cover: 1 }
  // Both are aligned right, so the alignment alone can't be what sets the mark.
  const paragraphs = ['We open on Monday.', 'نفتح يوم الاثنين.'].map((text) => ({
    pieces: [{ text, look, ink, spacing: 0, isUnderlined: false, isStruck: false }],
    align: 'right' as const,
    lineHeight: 24,
    before: 0,
    look,
  }))
  deck.addSlide().addText(linesOf(paragraphs, { opacity: 1, scale: 1 }), { x: 1, y: 1, w: 4, h: 1 })
  const files = unzipSync(new Uint8Array(await (await deckFile(deck, 'en')).arrayBuffer()))
  const slide = strFromU8(files['ppt/slides/slide1.xml'] ?? new Uint8Array())
  // One run per paragraph gives one head each, in the order of the texts.
  const heads = Array.from(slide.matchAll(/<a:pPr[^>]*>/g), ([head]) => head.includes('rtl="1"'))
  expect(heads).toEqual([false, true])
})
