import { expect, it, vi } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { applyAiEditResult, stripTextColorStyles } from './editResult'
import { remapFontEdits } from './brandFonts'
import { parseGradientAnswer, validateCssGradient } from './gradients'
import { detectImageSource, generatedKindOf, isThing } from './generationTypes'
import { restoreChatMessages } from './messages'
import { digestOfPage } from './pageDigest'

const title: CanvasElement = {
  id: 'title',
  type: 'text',
  text: 'Glazes',
  fontSize: 96,
  richText: '<span style="color: red; background-color: blue">Gla</span><b style="color:#fff">zes</b>',
}
const photo: CanvasElement = { id: 'photo', type: 'image' }
const elements = [title, photo]
const aliases = new Map([
  ['e1', 'title'],
  ['e2', 'photo'],
])
const findPicture = vi.fn(async () => ({ imageSrc: 'new.png', imageStorageKey: 'me/new.png' }))
const apply = (answer: Parameters<typeof applyAiEditResult>[0]) =>
  applyAiEditResult(answer, elements, aliases, { findPicture })
const edit = (property: string, value: unknown, elementId = 'e1') => ({ elementId, property, value })

it('writes what an answer may write, and nothing that could harm the design', async () => {
  const { updates, summary } = await apply({
    edits: [
      edit('fontSize', 100),
      edit('fontSize', '120'),
      edit('id', 'x'),
      edit('parentId', 'e1'),
      edit('children', ['e1']),
      edit('href', 'javascript:alert(1)'),
      edit('fill', 'linear-gradient(red, #fff), url(https://a.example/spy)'),
      edit(
        'richText',
        '<b style="position: fixed; color: red">Hi</b><img src=x onerror=alert(1)><a href="javascript:1">you</a>',
      ),
      edit('fontFamily', 'x; background: url(//a.example)'),
      edit('svgContent', '<svg onload=alert(1)>', 'e2'),
    ],
  })
  expect(updates).toEqual([
    { elementId: 'title', updates: { fontSize: 120, richText: expect.not.stringMatching(/img|href|onerror|fixed/) } },
  ])
  expect(summary).toBe('Applied 1 change(s).')
})

it('carries a new colour into words of their own, and leaves what lies behind them', async () => {
  const [colored] = (await apply({ edits: [edit('fill', '#b9563a')] })).updates
  expect(colored?.updates.richText).toBe('<span style=" background-color: blue">Gla</span><b>zes</b>')
  const [written] = (await apply({ edits: [edit('text', 'New'), edit('fill', '#b9563a')] })).updates
  expect(written?.updates).toStrictEqual({ text: 'New', richText: undefined, content: undefined, fill: '#b9563a' })
  expect(stripTextColorStyles('')).toBe('')
})

it('names all that an answer does by the ids of the page, and counts all of it', async () => {
  const asked = { deletions: [{ elementId: 'e2' }], duplications: [{ elementId: 'e1' }], creations: [{}, {}, {}] }
  expect(await apply(asked)).toMatchObject({
    deletions: ['photo'],
    duplications: [{ elementId: 'title' }],
    summary: 'Applied 5 change(s).',
  })
  await expect(apply({ error: 'Too long' })).rejects.toThrow('Too long')
})

it('corrects words and colours of tables, and names what it can’t change', async () => {
  const tableConfig = {
    cells: [
      [{ text: 'Glaze' }, { text: 'Prise', textColor: '#b9563a' }],
      [{ text: 'Moss' }, { text: '95' }],
    ],
    headerRow: true,
  }
  const chartConfig = {
    kind: 'column' as const,
    rows: [
      ['', 'Sales'],
      ['Maj', '12'],
    ],
    colors: [],
  }
  const page: CanvasElement[] = [
    { id: 'prices', type: 'table', tableConfig },
    { id: 'sales', type: 'chart', width: 400, height: 300, chartConfig },
  ]
  const { lines, aliases: names } = digestOfPage(page, () => 0)
  expect(lines).toContain('"cells":[["Glaze","Prise"],["Moss","95"]]')
  expect(lines).toContain('["Maj","12"]')
  const { updates, leftAlone } = await applyAiEditResult(
    {
      edits: [
        edit('cells', [['Glaze', 'Price', 'more'], ['Moss']]),
        edit('lineColor', '#33483f'),
        edit(
          'rows',
          [
            ['', 'Sales'],
            ['May', '13'],
          ],
          'e2',
        ),
      ],
    },
    page,
    names,
    { findPicture },
  )
  expect(leftAlone).toEqual(['sales'])
  expect(updates).toHaveLength(1)
  expect(updates[0]).toMatchObject({
    elementId: 'prices',
    updates: {
      tableConfig: {
        borderColor: '#33483f',
        cells: [
          [{ text: 'Glaze' }, { text: 'Price', textColor: '#b9563a' }],
          [{ text: 'Moss' }, { text: '95' }],
        ],
      },
    },
  })
  expect(updates[0]?.updates).not.toHaveProperty('cells')
})

it('gives a picture its address and its key together, and goes on where one fails', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  findPicture.mockRejectedValueOnce(new Error('No more'))
  const wanted = ['e2', 'nobody', 'e2'].map((elementId) => ({ elementId, prompt: 'A kiln' }))
  const { updates } = await apply({ imageGenerations: wanted })
  expect(updates).toEqual([{ elementId: 'photo', updates: { imageSrc: 'new.png', imageStorageKey: 'me/new.png' } }])
})

it('gives foreign typefaces way to those of the brand', () => {
  const fonts = [
    { family: 'Funnel', role: 'heading' },
    { family: 'Golos', role: 'body' },
  ]
  const edits = [edit('fontFamily', 'Comic', 'title'), edit('fontFamily', 'Comic', 'x'), edit('fontFamily', 'golos')]
  const families = remapFontEdits(edits, fonts, new Map([['title', title]])).map(({ value }) => value)
  expect(families).toEqual(['Funnel', 'Golos', 'golos'])
})

it.each([
  ['linear-gradient(135deg, #fff 0%, rgba(0, 0, 0, .5) 100%)', true],
  ['radial-gradient(#fff, #000), url(https://a.example/x.png)', false],
  ['linear-gradient(#fff, #000) , linear-gradient(#fff, #000)', false],
  ['linear-gradient(#fff, url(#000))', false],
  ['linear-gradient(#fff)', false],
  ['linear-gradient(hsl(1 2% 3%), hsl(1 2% 3%))', false],
])('lets one whole gradient in: %s', (text, isFine) => {
  expect(validateCssGradient(` ${text} `)).toBe(isFine ? text : null)
})

it('reads gradients as models write them', () => {
  expect(parseGradientAnswer('Here: linear-gradient(-45deg, #fff, #000)')).toEqual({
    type: 'linear',
    angle: -45,
    stops: [
      { color: '#fff', position: 0.5 },
      { color: '#000', position: 1 },
    ],
  })
  expect(parseGradientAnswer('linear-gradient(rgba(1,2,3,1), rgba(1,2,3,1))')).toBeNull()
  const harmful = ['red;}', 'rgb(0,0,0;background:url(//a.example)']
  for (const color of harmful)
    expect(parseGradientAnswer(JSON.stringify({ stops: [{ color: '#fff' }, { color }] }))).toBeNull()
})

it('tells new things from changes of what is there', () => {
  const kinds = {
    'A gradient from terracotta to sand': 'gradient',
    'Add a photo of a kiln': 'image',
    'our photo of the kiln': 'image',
    'Draw a kiln': 'image',
    'Draw a moon for the evening': 'shape',
    'Stock film of hands throwing clay': 'video',
    'chart of sales: spring 12, summer 19': 'chart',
    'Lag et klistremerke med en kopp': 'sticker',
    'Lag en plakat med bilde av en ovn': undefined,
    'Menu with logo': undefined,
    'Make the picture larger': undefined,
    'Make headline a gradient': undefined,
    'Replace photo with something warmer': undefined,
    'Terracotta, a little larger': undefined,
  }
  for (const [request, kind] of Object.entries(kinds)) expect(generatedKindOf(request), request).toBe(kind)
  const whileChosen = [
    'a warmer photo',
    'photo',
    'a sticker with a mug',
    'Stock film of hands',
    'our photo of the kiln',
  ]
  const found = whileChosen.map((request) => generatedKindOf(request, true) ?? 'unclear')
  expect(found.join(' ')).toBe('unclear unclear sticker video image')
  expect(['a kiln', 'a little larger', 'a new headline'].map(isThing)).toEqual([true, false, false])
  expect(['Draw a kiln', 'our photo of the kiln', 'a kiln', 'make our photo'].map(detectImageSource)).toEqual([
    'generate',
    'brand',
    'stock',
    'generate',
  ])
})

it('opens a kept chat without a message that waits for ever', () => {
  const kept = [{ id: 'a', role: 'assistant', content: '', isLoading: true, timestamp: 'x' }, { role: 'user' }, null]
  expect(restoreChatMessages(JSON.stringify(kept))).toMatchObject([
    { id: 'welcome' },
    { id: 'a', isLoading: false, hasFailed: true, content: 'The page was closed before the answer came.' },
  ])
  const ids = (stored: string | null) => restoreChatMessages(stored).map(({ id }) => id)
  expect([ids(null), ids('{'), ids('[{"id":"welcome","role":"assistant","content":""}]')]).toEqual([
    ['welcome'],
    ['welcome'],
    ['welcome'],
  ])
})

it('keeps a request about thousands of elements small, with what is chosen first', () => {
  const many = Array.from({ length: 2000 }, (_, at): CanvasElement => ({ ...title, id: `t${at}`, imageSrc: 'secret' }))
  const { lines, aliases: names, left } = digestOfPage(many, ({ id }) => (id === 't1500' ? 0 : 1))
  expect(names.get('e1')).toBe('t1500')
  expect(new TextEncoder().encode(lines).length).toBeLessThan(30_000)
  expect(lines).not.toContain('secret')
  expect(names.size + left).toBe(2000)
})

it('leaves long words alone of which the model saw the beginning only', async () => {
  const long = 'A word or two. '.repeat(60)
  const story: CanvasElement[] = [
    { id: 'story', type: 'text', text: long },
    { id: 'terms', type: 'table', tableConfig: { cells: [[{ text: long }, { text: 'Prise' }]] } },
  ]
  const seen = `${long.slice(0, 600)}…`
  const edits = [edit('text', seen.replace('two', 'three')), edit('cells', [[seen, 'Price']], 'e2')]
  const { aliases: names } = digestOfPage(story, () => 0)
  const { updates, leftAlone } = await applyAiEditResult({ edits }, story, names, { findPicture })
  expect(leftAlone).toEqual(['story'])
  expect(updates).toMatchObject([
    { elementId: 'terms', updates: { tableConfig: { cells: [[{ text: long }, { text: 'Price' }]] } } },
  ])
})
