/*
 * Builds small decks, passes them through deckFile and reads the markup back out of the zip, to
 * check the order of its elements and the language of its words.
 */
import { strFromU8, unzipSync } from 'fflate'
import PptxGenJS from 'pptxgenjs'
import { expect, it } from 'vitest'
import { deckFile } from './deckFile'

it('writes what a paragraph looks like once, before its words: others would want to repair the file', async () => {
  const deck = new PptxGenJS()
  // breakLine ends the first paragraph after "twice", so three runs make two paragraphs, the first
  // of them with two runs that could each bring a description.
  const words = [{ text: 'Fired ' }, { text: 'twice', options: { bold: true, breakLine: true } }, { text: 'in Oslo' }]
  deck.addSlide().addText(words, { x: 1, y: 1, w: 4, h: 1, align: 'center' })
  const files = unzipSync(new Uint8Array(await (await deckFile(deck, 'en')).arrayBuffer()))
  const slide = strFromU8(files['ppt/slides/slide1.xml'] ?? new Uint8Array())
  const paragraphs = Array.from(slide.matchAll(/<a:p>(.*?)<\/a:p>/gs), ([, inner = '']) => inner)
  expect(paragraphs.map((inner) => inner.match(/<a:pPr/g)?.length)).toEqual([1, 1])
  expect(paragraphs.every((inner) => inner.startsWith('<a:pPr'))).toBe(true)
  // Taking out the tags leaves nothing between paragraphs, hence "twicein"; the words themselves
  // must survive the mending.
  expect(slide.replaceAll(/<[^>]+>/g, '')).toContain('Fired twicein Oslo')
  const start = strFromU8(files['ppt/presentation.xml'] ?? new Uint8Array())
  expect(start.indexOf('<p:notesMasterIdLst>')).toBeLessThan(start.indexOf('<p:sldIdLst>'))
})

it.each([
  ['es-MX', 'es-MX'],
  ['no', 'nb-NO'],
  ['de', 'de-DE'],
])('says in which language the words are, so that none is underlined as wrong: %s', async (language, spelling) => {
  const deck = new PptxGenJS()
  deck.addSlide().addText('Museo del Agua', { x: 1, y: 1, w: 4, h: 1 })
  const files = unzipSync(new Uint8Array(await (await deckFile(deck, language)).arrayBuffer()))
  const slide = strFromU8(files['ppt/slides/slide1.xml'] ?? new Uint8Array())
  // A set of one spelling means that no run has kept another language, such as the en-US that
  // deckFile replaces.
  expect(new Set(slide.match(/(?<= lang=")[^"]+/g))).toEqual(new Set([spelling]))
})
