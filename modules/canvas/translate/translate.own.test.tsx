/*
 * Checks the way from pages to texts, through a mocked AI client, to the change that pagesReducer
 * applies. The first test covers which texts are picked, how answers are matched and both ways of
 * applying them; the second covers batches and progress.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { pagesReducer } from '~/modules/canvas/document/pagesReducer'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { textsToTranslate, translateTexts, translationChange } from './translateDesign'

/**
 * vi.mock is lifted above the imports, so the mock function must be hoisted too, or the factory
 * would use it before it exists.
 */
const complete = vi.hoisted(() => vi.fn())
vi.mock('~/packages/core/ai/aiGatewayClient', () => ({ createAIGatewayClient: () => ({ complete }) }))

const text = (id: string, words: string, more = {}) => ({ id, type: 'text' as const, text: words, ...more })
const page: DesignPage = {
  id: 'page',
  name: 'Menu',
  width: 500,
  height: 500,
  elements: [
    { id: 'group', type: 'group', children: ['dish'] },
    text('dish', 'Lamb with beets', { richText: '<div>Lamb <b>with beets</b></div>', parentId: 'group' }),
    text('price', 'NOK 265'),
    text('cost', '265,-'),
    text('tag', '{{first_name}}'),
    { id: 'hours', type: 'table', tableConfig: { cells: [[{ text: '' }, { text: '18:00' }], [{ text: 'Monday' }]] } },
    { id: 'note', type: 'sticky', text: 'Call the kiln' },
    { id: 'code', type: 'qrcode', text: 'https://halden.example' },
  ],
}
/**
 * Wraps the JSON in a code fence, so replyObject has to find the object inside.
 */
const answer = (words: object) => ({ content: `\`\`\`json\n${JSON.stringify(words)}\n\`\`\`` })
beforeEach(() => complete.mockReset())

it('translates words with their looks, and leaves prices and named places', async () => {
  const texts = textsToTranslate([page])
  // "265,-" has no letters, "{{first_name}}" is nothing but a placeholder, and the QR code is not
  // a text. "NOK 265" stays in, as NOK counts as a word.
  expect(texts.map(({ id }) => id)).toEqual(['dish', 'price', 'hours', 'note'])
  expect(textsToTranslate([page], ['group']).map(({ id }) => id)).toEqual(['dish'])
  // The bold part splits the dish into 1 and 2, the price is 3, Monday 4 and the note 5. Number 3
  // is left unanswered and 9 was never asked, so neither may change anything.
  complete.mockResolvedValue(answer({ 1: 'Lamm', 2: 'mit Beten', 4: 'Montag', 5: 'Ofen anrufen', 9: 'made up' }))
  const translation = await translateTexts(texts, { to: 'de' })
  const { change, count } = translationChange([page], translation)
  // Counts elements, not pieces: dish, table and note, though four answers were used.
  expect(count).toBe(3)
  const [next] = change.actions.reduce(pagesReducer, [page])
  expect(next?.elements[1]).toMatchObject({ richText: '<div>Lamm <b>mit Beten</b></div>' })
  expect(next?.elements[2]).toBe(page.elements[2])
  expect(next?.elements[5]?.tableConfig?.cells).toEqual([[{ text: '' }, { text: '18:00' }], [{ text: 'Montag' }]])
  expect(next?.elements[6]).toMatchObject({ type: 'sticky', text: 'Ofen anrufen' })
  const { change: copying } = translationChange([page], translation, (name) => `${name} – German`)
  const [original, copy] = copying.actions.reduce(pagesReducer, [page])
  expect(original).toBe(page)
  expect(copy).toMatchObject({ name: 'Menu – German', elements: [{}, { type: 'text' }, {}, {}, {}, {}, {}, {}] })
})

it('asks for long designs piece by piece', async () => {
  complete.mockResolvedValue(answer({}))
  const many = Array.from({ length: 130 }, (_, at) => text(`t${at}`, 'Word'))
  const shares: number[] = []
  await translateTexts(many, { to: 'de', onProgress: (share) => shares.push(share) })
  // 130 texts at 60 a batch make 60, 60 and 10, and the last share must be exactly 1.
  expect([complete.mock.calls.length, shares.at(-1)]).toEqual([3, 1])
})
