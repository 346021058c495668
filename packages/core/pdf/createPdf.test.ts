import { readFile } from 'node:fs/promises'
import { PDFDict, PDFDocument, PDFHexString, PDFName, rgb } from '@cantoo/pdf-lib'
import { expect, it, vi } from 'vitest'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { keepSign } from '~/packages/core/coins'
import { createPdf } from './createPdf'
import { drawBrandedPdfHeader } from './drawBrandedPdfHeader'
import { formattedLines } from './formattedLines'
import { inSeenOrder } from './inSeenOrder'
import { openTypeface, pdfFontkit } from './pdfFontkit'
import { createPdfFonts, drawRuns } from './pdfFonts'

const fromDisk = async (path: string) => new Uint8Array(await readFile(`app/public${path}`))

it('keeps names of all scripts whole, and goes on over pages with the head of the table', async () => {
  const pdf = await createPdf({ title: 'People', readFile: fromDisk })
  const company = { legal_name: 'Halden', city: 'Oslo' }
  const top = await drawBrandedPdfHeader(pdf, { branding: {}, company, title: 'People' })
  const names = [
    'Wrocław',
    '前田 愛子',
    'Αθήνα',
    '김민준',
    '陈伟',
    'สมชาย',
    'CO₂ ⅓ ✗☐☒',
    '14\u202f800,00',
    '🎉👍🏽 no glyph: 𓀀',
  ]
  const rows = Array.from({ length: 90 }, (_, index) => [names[index % names.length]!, 'long words '.repeat(index % 9)])
  await pdf.table([{ title: 'Name' }, { title: 'Note', share: 2 }], rows, top)
  supplyPromiseFactory()
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const bytes = await pdf.save()
  const file = await getDocument({ data: bytes.slice() }).promise
  expect(file.numPages).toBeGreaterThan(2)
  const pages: string[] = []
  for (let number = 1; number <= file.numPages; number++) {
    const { items } = await (await file.getPage(number)).getTextContent()
    pages.push(items.map((item) => ('str' in item ? item.str : '')).join(''))
  }
  expect(pages.every((text, index) => text.includes('Note') && text.endsWith(`${index + 1} / ${pages.length}`))).toBe(
    true,
  )
  for (const name of ['PEOPLE', ...names.slice(0, -1), 'no glyph: ?'])
    expect(pages[0]).toContain(name.replace('\u202f', ' '))
  // A hand with its skin is one sign.
  const drawn = (await PDFDocument.load(bytes)).getPage(0).node.Resources()?.lookup(PDFName.of('XObject'), PDFDict)
  expect(drawn?.keys()).toHaveLength(2)
})

it('has letters for names of other scripts, and says them as they are read', async () => {
  const names = 'தமிழ் తెలుగు ગુજરાતી ਪੰਜਾਬੀ ಕನ್ನಡ മലയാളം සිංහල ខ្មែរ ລາວ မြန်မာ ქართული Հայերեն አማርኛ दिवाली'.split(' ')
  const pdf = await PDFDocument.create()
  pdf.registerFontkit(pdfFontkit)
  const runsOf = await createPdfFonts(pdf, fromDisk)
  const runs = await Promise.all(names.map((name) => runsOf(name)))
  expect(runs.map((pieces) => pieces.map(({ text }) => text))).toEqual(names.map((name) => [name]))
  const page = pdf.addPage()
  const written = vi.spyOn(page, 'pushOperators')
  const place = { x: 0, y: 0, size: 9, color: rgb(0, 0, 0) }
  for (const [letters, told] of [
    [runs.at(-1)!, 'दिवाली'],
    [await runsOf('أُكّد'), 'دّكُأ'],
  ] as const) {
    drawRuns(page, letters, place)
    expect(written.mock.lastCall?.join(' ')).toContain(PDFHexString.fromText(told).toString())
  }
})

it('leaves nothing of a long text below the end of a page', async () => {
  const pdf = await createPdf({ title: 'Terms', readFile: fromDisk })
  const lines = Array.from({ length: 130 }, (_, index) => `Term ${index + 1}`)
  await pdf.flow(lines.join('\n'), 200)
  supplyPromiseFactory()
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const file = await getDocument({ data: await pdf.save() }).promise
  const seen: string[] = []
  for (let number = 1; number <= file.numPages; number++) {
    const { items } = await (await file.getPage(number)).getTextContent()
    for (const item of items)
      if ('str' in item && item.str.startsWith('Term') && item.transform[5] > 40) seen.push(item.str)
  }
  expect(seen).toEqual(lines)
})

it.each([
  ['Halden (Oslo) 12', ['Halden (Oslo) 12']],
  ['שלום עולם', ['עולם', ' ', 'שלום']],
  ['To שלום עולם, Oslo', ['To ', 'עולם', ' ', 'שלום', ', Oslo']],
  ['שלום 4.50 (Oslo)', ['(Oslo) 4.50 ', 'שלום']],
  ['أُكّد بـ', ['بـ', ' ', 'أُكّد']],
  ['رقم ١٢٣', ['٣٢١', ' ', 'رقم']],
  ['טלפון: +47 22 33', ['+47 22 33 :', 'טלפון']],
  ['\u200f\u200e-1,234.50 \u200f₪', ['₪ -1,234.50']],
  [keepSign('\u200f\u200e-1,234.50 US$'), ['US$ -1,234.50']],
])('puts "%s" in the order in which it is seen', (line, seen) => {
  expect(inSeenOrder(line)).toEqual(seen)
})

it('reads a line of a mirrored page from the right, also where it begins with a name', () => {
  expect(inSeenOrder('Bowl (oak), הנחה', true)).toEqual(['הנחה', ' ,Bowl (oak)'])
  expect(inSeenOrder('\u200f1.2)', true)).toEqual(['(1.2'])
  expect(inSeenOrder('Pay (2 × \u200f3.00 \u200f₪)', true)).toEqual(['(₪ 3.00 × 2) Pay'])
})

it('keeps both halves of a Persian word in their order, which nothing that is seen holds apart', async () => {
  const pdf = await PDFDocument.create()
  pdf.registerFontkit(pdfFontkit)
  const runs = await (await createPdfFonts(pdf, fromDisk))('می\u200cشود')
  expect(runs.map(({ text }) => text)).toEqual(['شود', 'می'])
})

it('gives vowels of Bengali their headline within a word', async () => {
  const { layout } = openTypeface(await fromDisk('/fonts/print/bengali-400.woff'))
  const [first, , within] = layout('মেমে').glyphs
  expect(within).not.toEqual(first)
  expect(layout('কমে').glyphs[1]).toEqual(within)
})

it('breaks words of different looks into lines, and writes the address of a link that they do not name', async () => {
  const pdf = await createPdf({ title: 'Prices', readFile: fromDisk })
  const words = [
    { text: 'It costs ' },
    { text: '500 ', isStruck: true },
    { text: '900 euro\t', isBold: true },
    { text: 'by ' },
    { text: 'our rules', link: 'kiln.example/rules' },
    { text: ' at kiln.example, or ', link: 'https://kiln.example/' },
    { text: 'ask', link: 'mailto:ask@kiln.example' },
  ]
  const lines = await formattedLines(pdf, words, 45, { size: 11 })
  const shown = lines.map((line) => line.map(({ text, isStruck }) => (isStruck ? `-${text}-` : text)).join('|'))
  expect(shown).toEqual([
    'It costs |-500 -|900 euro',
    'by |our rules',
    '(kiln.example/rules)| at',
    'kiln.example, or |ask',
    '(ask@kiln.example)',
  ])
})
