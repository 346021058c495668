import { expect, it } from 'vitest'
import { defaultPageSettings } from '~/shared/writing/document/pageSettings'
import { sectionPages, sheetsOf } from './sectionPages'
import { type PagePart, planPages } from './pagePlan'

const page = { contentAreaHeight: 100, deadZoneHeight: 40, top: 10 }
/** Parts of these heights, at 0, 10, 20 and so on; a "break" begins a new page. */
const parts = (...heights: (number | 'break')[]): PagePart[] =>
  heights.map((height, index) => ({
    position: index * 10,
    ...(height === 'break' ? { height: 0, isBreak: true } : { height }),
  }))

it.each<[string, PagePart[], [position: number, height: number][]]>([
  ['one page', parts(50, 50), []],
  ['a paragraph that does not fit', parts(60, 30, 50, 20), [[20, 50]]],
  ['the space below the last line', parts(60, 50, 20), [[20, 30]]],
  [
    'what stands above a heading and its text',
    parts(60, 10, 20, 30, 70).map((part, at) => ({ ...part, isHeading: at === 1 || at === 2 })),
    [
      [10, 80],
      [40, 80],
    ],
  ],
  ['a page break', parts(30, 'break', 20), [[20, 110]]],
  [
    'two page breaks',
    parts(30, 'break', 'break', 20),
    [
      [20, 110],
      [30, 140],
    ],
  ],
  ['a page break before nothing', parts(30, 'break', 0), []],
  [
    'what is taller than a page and cannot be cut',
    parts(10, 150, 10),
    [
      [10, 130],
      [20, 130],
    ],
  ],
  [
    'a paragraph of three pages',
    [
      ...parts(60),
      {
        position: 10,
        height: 250,
        lines: Array.from({ length: 10 }, (_, line) => ({
          position: 11 + line,
          top: line * 25,
          bottom: line * 25 + 25,
        })),
      },
      { position: 90, height: 30 },
    ],
    [
      [12, 55],
      [16, 40],
      [20, 40],
    ],
  ],
  [
    'columns of which one is longer',
    [
      { position: 0, height: 60 },
      { position: 5, height: 120, columns: [parts(30, 40, 50), parts(30, 20)] },
      ...parts(30).map((one) => ({ ...one, position: 90 })),
    ],
    [
      [10, 50],
      [90, 50],
    ],
  ],
])('begins pages after %s', (_, text, breaks) => {
  expect(planPages(text, page).map(({ position, height }) => [position, height])).toEqual(breaks)
})

it('begins a section on paper of its own, and counts its pages from where it says', () => {
  const upright = sectionPages(defaultPageSettings, {})
  const across = sectionPages(defaultPageSettings, { orientation: 'landscape', marginTop: 2, pageNumberStart: 7 })
  const text: PagePart[] = [
    { position: 1, height: 100 },
    { position: 9, height: 400, room: across },
    { position: 12, height: 400 },
  ]
  const breaks = planPages(text, upright)
  // To the end of the first page, and from there to the text of the next one.
  const between = upright.contentAreaHeight - 100 + upright.bottom + 20 + across.top
  expect(breaks.map(({ position, height }) => [position, height])).toEqual([
    [9, between],
    [12, across.contentAreaHeight - 400 + across.deadZoneHeight],
  ])
  expect(sheetsOf(upright, breaks).map(({ top, number, pages }) => [top, number, pages.width])).toEqual([
    [0, 1, 816],
    [1056 + 20, 7, 1056],
    [1056 + 20 + 816 + 20, 8, 1056],
  ])
})
