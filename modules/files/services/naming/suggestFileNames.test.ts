import { expect, it } from 'vitest'
import { nameFrom, plainNames, readNames } from './suggestFileNames'

const file = (id: string, name: string) => ({ id, name, created_at: '2026-05-14T10:00:00Z', workspace_id: 'w' })

it.each([
  ['IMG_2041.jpg', 'Cobalt bowl in the kiln', 'Cobalt bowl in the kiln.jpg'],
  ['IMG_2041.JPG', 'Cobalt bowl.jpg', 'Cobalt bowl.JPG'],
  ['scan.pdf', ' Offer: 12/2026? ', 'Offer 12 2026.pdf'],
  ['scan.pdf', ' ./ ', 'scan.pdf'],
  ['README', 'How to fire', 'How to fire'],
])('names %s by "%s"', (current, words, name) => {
  expect(nameFrom(current, words)).toBe(name)
})

it('takes only names of files that were asked about, whatever stands around the list', () => {
  const content = 'Here: [{"id":"a","name":"Bowl"},{"id":"x","name":"Theirs"},{"id":"b"},null] Done.'
  expect([...readNames(content, [file('a', '1.png'), file('b', '2.png')])]).toEqual([['a', 'Bowl.png']])
  expect([...readNames('I cannot do that.', [file('a', '1.png')])]).toEqual([])
})

it('numbers files that a machine has named by place and day without an AI, and leaves out what is taken', () => {
  expect([
    ...plainNames([file('a', 'IMG_1.jpg'), file('c', 'Price list.pdf'), file('b', 'IMG_2.jpg')], 'Spring fair', [
      'Spring fair 2026-05-14 2.jpg',
    ]).values(),
  ]).toEqual(['Spring fair 2026-05-14 1.jpg', 'Spring fair 2026-05-14 3.jpg'])
})
