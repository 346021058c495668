import { expect, it } from 'vitest'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { designStates } from './designStates'
import { nameOfStep } from './stepNames'

const pagesWith = (count: number): DesignPage[] => [
  { id: 'front', name: 'Front', width: 400, height: 300, elements: [] },
  {
    id: 'back',
    name: 'Back',
    width: 400,
    height: 300,
    elements: Array.from({ length: count }, (_, index) => ({ id: `${index}`, type: 'circle' })),
  },
]
const opened = Date.parse('2026-05-14T10:00:00Z')
const [first] = pagesWith(1)
const [empty, one, two] = [0, 1, 2].map((count) => [first!, ...pagesWith(count).slice(1)])
const version = (version_number: number, at: number, parts?: number): DesignVersion => ({
  version_number,
  project_type: 'design',
  content_storage_key: 'a',
  thumbnail_url: null,
  created_by: 'aiko',
  created_at: new Date(at).toISOString(),
  settings: parts === undefined ? null : { parts },
})
const before = [version(2, opened - 3_600_000, 0), version(1, opened - 7_200_000, 3)]
const steps = [
  { name: 'Draw', at: opened, before: empty, after: one },
  { name: 'Copy', at: opened + 1000, before: one, after: two },
]

it('lists the steps before the versions that are older, and hides what these steps were saved as', () => {
  const states = designStates(
    { done: steps, undone: [] },
    [
      version(5, opened + 700_000, 2),
      // Kept, as an earlier one came back after it.
      { ...version(4, opened + 600, 1), settings: { parts: 1, isKept: true } },
      version(3, opened + 500, 1),
      ...before,
    ],
    'aiko',
  )
  expect(states.map(({ step, isCurrent, change }) => [step?.made.name, isCurrent, change])).toEqual([
    ['Copy', true, 1],
    ['Draw', false, 1],
    [undefined, false, -3],
    [undefined, false, undefined],
  ])
  expect(states[0]?.step?.page?.id).toBe('back')
})

it('keeps what was taken back, so that the work can go on from there', () => {
  const half = designStates({ done: steps.slice(0, 1), undone: steps.slice(1) }, before, 'aiko')
  expect(half.map(({ step, isCurrent }) => [step?.count, step?.isTakenBack, isCurrent]).slice(0, 2)).toEqual([
    [2, true, false],
    [1, false, true],
  ])
  const all = designStates({ done: [], undone: steps }, before, 'aiko')
  expect(all.map(({ isCurrent }) => isCurrent)).toEqual([false, false, true, false])
})

it('names what was done, and shows the cells of one table as one state', () => {
  const typing = { key: 'editor:history.write', english: 'Typing' }
  const [bare, written, both] = ['', 'Sce', 'Scent'].map((text) => {
    const element: CanvasElement = {
      id: 'table',
      type: 'table',
      tableConfig: { cells: [[{ text: 'Price' }, { text }]] },
    }
    return element
  })
  const states = [
    ['', bare],
    ['Spring menu', bare],
    ['Spring menu', written],
    ['Spring menu', both],
  ].map(([text, table]) => [{ ...first!, elements: [{ id: 'title', type: 'text', text }, table] as CanvasElement[] }])
  const done = states.slice(1).map((after, index) => ({
    name: 'Typing',
    label: typing,
    at: opened + index,
    before: states[index],
    after,
  }))
  const listed = designStates({ done, undone: [] }, [], 'aiko')
  expect(listed.map(({ step }) => step && nameOfStep(step.made))).toEqual(['Wrote “Scent”', 'Wrote “Spring menu”'])
  expect(listed.map(({ step }) => step?.count)).toEqual([3, 1])
})
