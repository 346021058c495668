/*
 * Checks that rows keep their numbers and ranges their places while an axis is sorted, grows and
 * shrinks. The axis only proposes changes for these operations, so each result is written back
 * before the next step reads the order.
 */
import { expect, it } from 'vitest'
import { type Axis, createAxis } from './axis'
import { packOrder } from './packedOrder'

const shown = ({ idAt }: Axis, count: number) => Array.from({ length: count }, (_, index) => idAt(index))
const write = (axis: Axis, changes: ReturnType<Axis['insert']>) => changes.forEach(([id, place]) => axis.set(id, place))

it('keeps rows sorted while others come and go, and ranges where they are', () => {
  const axis = createAxis(20)
  write(axis, axis.sort(2, [6, 5, 4, 3, 2]))
  expect(shown(axis, 8)).toEqual([0, 1, 6, 5, 4, 3, 2, 7])
  // These belong to the places, not to rows 6 and 2 that were sorted there.
  const [first, last] = [axis.slotAt(2), axis.slotAt(6)]

  const added = axis.insert(4, 1)
  write(axis, added)
  // New numbers are random, so the test has to take this one from the result.
  const fresh = added[0]?.[0] ?? 0
  expect(shown(axis, 9)).toEqual([0, 1, 6, 5, fresh, 4, 3, 2, 7])
  write(axis, axis.remove(7, 7))
  write(axis, axis.remove(2, 2))
  expect(shown(axis, 7)).toEqual([0, 1, 5, fresh, 4, 3, 7])
  // Both end rows are gone by now, so the start moves on to row 5 and the end back to row 3.
  expect([axis.nearestSlot(first, 1), axis.nearestSlot(last, -1)]).toEqual([2, 5])

  // Sorted again, also by rows that came later, and with so many between two that they have to make room.
  write(axis, axis.sort(1, [4, 3, 2, 1]))
  expect(shown(axis, 7)).toEqual([0, 4, fresh, 5, 1, 3, 7])
  for (let count = 0; count < 30; count++) write(axis, axis.insert(3, 1))
  expect(shown(axis, 20).filter((id) => id < 20 || id === fresh)).toEqual([0, 4, fresh])
  // Thirty new rows before it pushed row 5 past the limit of 20.
  expect(axis.indexOf(5)).toBe(-1)
})

it('needs little for ten thousand rows', () => {
  expect(packOrder(Array.from({ length: 10_000 }, (_, at) => 9999 - at)).length).toBeLessThan(30_000)
})

it('leaves rows outside that come where a range ended or began with a deleted one, until that is undone', () => {
  const axis = createAxis(20)
  const [first, last] = [axis.slotAt(2), axis.slotAt(4)]
  const range = () => [axis.nearestSlot(first, 1), axis.nearestSlot(last, -1)]
  const removed = axis.remove(4, 4)
  write(axis, removed)
  for (let count = 0; count < 3; count++) write(axis, axis.insert(4, 1))
  expect(range()).toEqual([2, 3])
  write(axis, axis.remove(2, 2))
  write(axis, axis.insert(2, 2))
  // Row 3 alone is left of the range, behind the two new rows.
  expect(range()).toEqual([4, 4])
  write(axis, axis.insert(5, 1))
  write(axis, axis.remove(4, 4))
  const [start = 0, end = 0] = range()
  // A start behind its end means that nothing of the range is left.
  expect(start > end).toBe(true)

  // Also where rows were sorted since, which stay at their places.
  const other = createAxis(20)
  write(other, other.sort(1, [4, 3, 2, 1]))
  const [top, bottom] = [other.slotAt(1), other.slotAt(4)]
  const gone = other.remove(4, 4)
  write(other, gone)
  write(other, other.insert(4, 1))
  expect([other.nearestSlot(top, 1), other.nearestSlot(bottom, -1)]).toEqual([1, 3])
  for (const [id] of gone) other.set(id, null)
  // The restored row has its old place again, but the inserted one landed at random just before or
  // after it, so the end may be 4 or 5.
  expect([other.nearestSlot(top, 1), other.nearestSlot(bottom, -1)]).toEqual([1, expect.any(Number)])
})
