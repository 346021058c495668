/*
 * Runs stories through fitBlocksInFrame with a room that counts letters instead of laying text
 * out, then joins both parts again to check that nothing is lost.
 */
import { expect, it } from 'vitest'
import { fitBlocksInFrame, joinPieces, type Room } from './story'

/** Room for so many letters. */
const room = (letters: number): Room => ({
  // Tags take no room, nor does the space a cut leaves after its last word.
  fits: (markup) => markup.replaceAll(/<[^>]*>/g, '').trimEnd().length <= letters,
  close: () => {},
})
const bold = '<span style="font-weight: 700">'
const link = '<a href="/prices">'
const story = [
  '<div>First line</div>',
  `<div>A ${bold}large green</span> bowl and ${link}a small cup</a></div>`,
  '<div>Last</div>',
]

// With 18, "First line" (10) and "A large" (7) fit, while "green" would make 23.
it.each<[string, number, string[], string | undefined]>([
  ['all of a short story', 99, story, undefined],
  ['whole paragraphs', 10, story.slice(0, 1), story[1]],
  [
    'words that stay bold on both sides',
    18,
    [story[0]!, `<div>A ${bold}large </span></div>`],
    `<div>${bold}green</span> bowl and ${link}a small cup</a></div>`,
  ],
  [
    'words that stay linked on both sides',
    36,
    [story[0]!, `<div>A ${bold}large green</span> bowl and ${link}a </a></div>`],
    `<div>${link}small cup</a></div>`,
  ],
  ['nothing where not a word fits', 3, [], story[0]],
])('shows %s', (_name, letters, shown, next) => {
  const fitted = fitBlocksInFrame(room(letters), story)
  expect(fitted.shown).toEqual(shown)
  expect(fitted.left.blocks[0]).toBe(next)
  // Holds only if the halves of a cut span or link merge again.
  expect(joinPieces(fitted.shown, fitted.left)).toEqual(story)
})
