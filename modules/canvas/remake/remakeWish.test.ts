import { expect, it } from 'vitest'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { type Fidelity, keptIds, type RemakeWish, withinWish } from './remakeWish'

const wishFor = (fidelity: Fidelity): RemakeWish => ({ words: '', presets: [], fidelity, size: 'same', keeps: [] })

it.each([
  ['exact', ['fill'], [], 0],
  ['improved', ['fill', 'x'], ['rectangle'], 0],
  ['redesigned', ['fill', 'x', 'text'], ['rectangle', 'text'], 1],
] as const)(
  'takes of an answer only what “%s” allows, and nothing for what is kept',
  (fidelity, fields, made, gone) => {
    const edit = (elementId: string, property: string) => ({ elementId, property, value: 1 })
    const answer = withinWish(
      {
        edits: [edit('a', 'fill'), edit('a', 'x'), edit('a', 'text'), edit('kept', 'fill')],
        creations: [{ type: 'rectangle' }, { type: 'text' }, { type: 'image', imagePrompt: 'A kiln' }],
        deletions: [{ elementId: 'a' }, { elementId: 'kept' }],
        duplications: [{ elementId: 'a' }],
        imageGenerations: [{ elementId: 'a', prompt: 'A kiln' }],
      },
      wishFor(fidelity),
      new Set(['kept']),
    )
    expect(answer.edits?.map(({ property }) => property)).toEqual(fields)
    expect(answer.creations?.map(({ type }) => type)).toEqual(made)
    expect([answer.deletions?.length, answer.duplications, answer.imageGenerations]).toEqual([gone, [], []])
  },
)

it('knows headers, pictures and numbers of pages that stay', () => {
  const text = (id: string, y: number, words: string) => ({ id, type: 'text' as const, y, height: 12, text: words })
  const elements = [
    text('header', 20, 'Halden Ceramics'),
    text('body', 400, 'Page 4 of the catalogue shows all glazes'),
    text('year', 500, '2026'),
    text('number', 880, 'Page 4 of 12'),
    { id: 'picture', type: 'image' as const, y: 300, height: 100 },
  ]
  const page = { id: 'p', name: '', width: 700, height: 1000, elements } as DesignPage
  expect([...keptIds(page, ['headers'])]).toEqual(['header'])
  expect([...keptIds(page, ['images', 'pageNumbers'])]).toEqual(['number', 'picture'])
})
