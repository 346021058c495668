/*
 * Pins which label `userOriginOf` gives an address, including addresses without a domain.
 */
import { expect, it } from 'vitest'
import { userOriginOf } from './accounts'

it.each([
  ['robin@glimmora.example', 'Glimmora'],
  ['robin@mail.glimmora.example', 'Mail'],
  ['Kim@ZORVEX.example', 'Zorvex'],
  ['ida@Outlook.example', 'Personal'],
  ['maya@halden.example', 'Halden'],
  ['nobody', 'Unknown'],
  ['', 'Unknown'],
  [null, 'Unknown'],
])('%s comes from %s', (email, label) => expect(userOriginOf(email).label).toBe(label))

it('names the workspace where the address says nothing', () => {
  expect(userOriginOf('vera@blue-door-vets.example', 'Blue Door Vets').label).toBe('Blue Door Vets')
  // The domain holds the word of a known organisation, and that goes before the name of the
  // workspace.
  expect(userOriginOf('vera@nordhem.example', 'Nordhem shop').label).toBe('Nordhem Living')
})
