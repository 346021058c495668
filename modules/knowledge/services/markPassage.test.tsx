/*
 * Builds a small page of paragraphs and checks which of them a passage is matched to.
 */
import { expect, it } from 'vitest'
import { rangesOfPassage } from './markPassage'

/**
 * 'Please note' stands at 1 and 4 and 'Close the lid.' at 2 and 6, so looking for each line alone
 * could end at the wrong one.
 */
const handbook = ['Washer', 'Please note', 'Close the lid.', 'Dryer', 'Please note', 'Pull the plug.', 'Close the lid.']

/** Which paragraphs are marked, by their place in the handbook. */
function markedIn(passage: string) {
  const box = document.createElement('div')
  box.append(...handbook.map((words) => Object.assign(document.createElement('p'), { textContent: words })))
  const paragraphs = [...box.children]
  // A range starts in a text node, whose parent is the paragraph.
  return rangesOfPassage(box, passage).map(({ startContainer }) => paragraphs.indexOf(startContainer.parentElement!))
}

it.each([
  ['the whole passage, with lines that stand elsewhere, too', 'Please note\nPull the plug.\nClose the lid.', [4, 5, 6]],
  ['what was written in between later', 'Please note\nPull the plug.\nCall us.\nClose the lid.', [4, 5, 6]],
  ['the first of equal lines', 'Please note', [1]],
  ['nothing', 'Gone since', []],
])('marks %s', (_, passage, places) => expect(markedIn(passage)).toEqual(places))
