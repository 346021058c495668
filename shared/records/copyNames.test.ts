import { expect, it } from 'vitest'
import { freeCopyName } from './copyNames'

it.each([
  ['Autumn glazes', [], 'Autumn glazes (Copy)'],
  ['Autumn glazes', ['Autumn glazes (Copy)', 'Autumn glazes (Copy 3)'], 'Autumn glazes (Copy 2)'],
  ['Autumn glazes (Copy)', ['Autumn glazes (Copy)'], 'Autumn glazes (Copy 2)'],
  ['Autumn glazes (Copy 2)', ['Autumn glazes (Copy)', 'Autumn glazes (Copy 2)'], 'Autumn glazes (Copy 3)'],
  ['Plan (Copy 2) for 2027', [], 'Plan (Copy 2) for 2027 (Copy)'],
  ['Letter (2)', [], 'Letter (2) (Copy)'],
  ['Enquiry', ['Enquiry (copy)'], 'Enquiry (Copy 2)'],
  ['What? (1+1)', ['What? (1+1) (Copy)', 'Whatx (Copy 7)'], 'What? (1+1) (Copy 2)'],
])('names a copy of %s beside %j', (name, taken, copy) => {
  expect(freeCopyName(name, taken)).toBe(copy)
})
