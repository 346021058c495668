import { expect, it } from 'vitest'
import { buildErrorReportText, buildTicketDetailsText, createErrorId } from './errorReport'

it('makes numbers that support can type', () => {
  expect(createErrorId(new Date('2026-01-01T00:00:00.000Z'))).toBe('ERR-MJUOHS00')
})

it.each([
  [undefined, 'Error: Unknown: No message'],
  ['kiln is cold', 'Error: Unknown: kiln is cold'],
  [new TypeError('no rows'), 'Error: TypeError: no rows'],
])('reports the thrown value %s', (error, line) => {
  expect(buildErrorReportText({ errorId: 'ERR-1', error }).split('\n')).toContain(line)
})

it('leaves out of a ticket what is not known', () => {
  expect(buildTicketDetailsText({ errorId: 'ERR-1', errorMessage: 'no rows', lastAction: '' })).toBe(
    'Technical details (please keep):\nError ID: ERR-1\n\nError: Error: no rows',
  )
})
