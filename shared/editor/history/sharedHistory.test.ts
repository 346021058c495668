import { expect, it } from 'vitest'
import { applyUpdate, Doc, encodeStateAsUpdate, Map as SharedMap, Text, UndoManager } from 'yjs'
import { text } from '~/packages/core/text'
import { createSharedHistory } from './sharedHistory'

/** Somebody who sets one field of a shared record, and can take that back. */
function person(clientID: number, filled: Uint8Array) {
  const ydoc = new Doc()
  ydoc.clientID = clientID
  applyUpdate(ydoc, filled)
  const fields = ydoc.getMap<unknown>('fields')
  const manager = new UndoManager(fields, { trackedOrigins: new Set(['own']), captureTimeout: 0 })
  const { undo, redo } = createSharedHistory(manager, () => text('editor:history.together', 'Collaborative Edit'))
  const write = (value: string) =>
    ydoc.transact(() => (value === '-' ? fields.delete('fill') : fields.set('fill', value)), 'own')
  return { ydoc, undo, redo, write, seen: () => fields.get('fill') ?? '-' }
}

/**
 * Plays what Ada (A) and Bo (B) do: set a value, clear it (-), take back (<) or do again (>). They hear of each other at each blank,
 * so that what stands together happens at the same moment.
 */
function play(steps: string, start: string, ids: [number, number]) {
  const filled = new Doc()
  filled.clientID = 1
  if (start !== '-') filled.getMap('fields').set('fill', start)
  const people = { A: person(ids[0], encodeStateAsUpdate(filled)), B: person(ids[1], encodeStateAsUpdate(filled)) }
  const seen: unknown[] = []
  for (const moment of steps.split(' ')) {
    for (const [, who, act = ''] of moment.matchAll(/([AB])([^AB])/g)) {
      const { undo, redo, write } = people[who as 'A' | 'B']
      if (act === '<') undo()
      else if (act === '>') redo()
      else write(act)
    }
    const [ours, theirs] = [people.A, people.B].map(({ ydoc }) => encodeStateAsUpdate(ydoc))
    applyUpdate(people.A.ydoc, theirs!)
    applyUpdate(people.B.ydoc, ours!)
    expect(people.A.seen()).toBe(people.B.seen())
    seen.push(people.A.seen())
  }
  return seen.join(' ')
}

it.each([
  ['one after the other, the later one stays', '0', 'A1 B2 A<', '1 2 2'],
  ['both of theirs in turn', '0', 'A1 B2 B< A<', '1 2 1 0'],
  ['between two of one’s own', '0', 'A1 B2 A3 A< A<', '1 2 3 2 2'],
  ['done again', '0', 'A1 A3 A< A< A> A>', '1 3 1 0 1 3'],
  ['done again after a colleague’s', '0', 'A1 A< B2 A>', '1 0 2 2'],
  ['cleared by a colleague', '0', 'A1 B- A<', '1 - -'],
  ['cleared by oneself, set by a colleague', '0', 'A- B2 A<', '- 2 2'],
  ['a field that was empty', '-', 'A1 B2 B< A<', '1 2 1 -'],
])('takes back one’s own value of a field: %s', (_, start, steps, seen) => {
  expect(play(steps, start, [2, 3])).toBe(seen)
  expect(play(steps, start, [3, 2])).toBe(seen)
})

it.each([
  ['the first takes back what shows', 'A1B2 A<', [3, 2], '1 2'],
  ['then the other', 'A1B2 A< B<', [3, 2], '1 2 0'],
  ['the other way round', 'A1B2 B< A<', [2, 3], '2 1 0'],
  ['a field that was empty', 'A1B2 A< B<', [3, 2], '1 2 -'],
])('keeps what a colleague wrote into the same field at the same moment: %s', (name, steps, ids, seen) => {
  expect(play(steps, name.includes('empty') ? '-' : '0', ids as [number, number])).toBe(seen)
})

it('brings back what one has deleted with what a colleague wrote into it at the same moment', () => {
  const filled = new Doc()
  const card = new SharedMap<unknown>(Object.entries({ fill: 'red', text: new Text('Plate') }))
  filled.getMap('fields').set('card', card)
  const [ada, bo] = [2, 3].map((id) => person(id, encodeStateAsUpdate(filled)))
  ada!.ydoc.transact(() => ada!.ydoc.getMap('fields').delete('card'), 'own')
  const theirs = bo!.ydoc.getMap<SharedMap<unknown>>('fields').get('card')!
  theirs.set('fill', 'blue')
  ;(theirs.get('text') as Text).insert(5, 's')
  applyUpdate(ada!.ydoc, encodeStateAsUpdate(bo!.ydoc))
  ada!.undo()
  expect(ada!.ydoc.getMap('fields').toJSON()).toEqual({ card: { fill: 'blue', text: 'Plates' } })
})
