import { expect, it } from 'vitest'
import {
  addEmailChips,
  addressProblem,
  grantRequestOf,
  recipientOf,
  type Recipient,
  type ShareGrant,
} from './recipients'

const aiko = { user_id: 'a', email: 'Aiko@halden.example', display_name: 'Aiko Maeda', avatar_url: null }
const studio: Recipient = { kind: 'group', groupId: 'g', name: 'Studio' }
const grants: ShareGrant[] = [
  { id: '1', role: 'viewer', principal: { kind: 'email', name: 'Ingrid', email: 'Ingrid@nordhem.example' } },
  { id: '2', role: 'viewer', principal: { kind: 'group', name: 'Sales', email: 'sales@halden.example' } },
]

it.each([
  ['ingrid at nordhem', 'invalid'],
  [' MAYA@halden.example ', 'own'],
  ['LINA@brevik.example', 'listed'],
  ['ingrid@nordhem.example', 'has access'],
  ['sales@halden.example', undefined],
])('judges the address "%s": %s', (address, problem) => {
  const recipients: Recipient[] = [studio, { kind: 'email', email: 'lina@brevik.example' }]
  expect(addressProblem(address, { ownEmail: 'maya@Halden.example', recipients, grants })).toBe(problem)
})

it('finds the member behind an address, and asks for one grant each', () => {
  const sending = { role: 'viewer', notify: true, message: '  Have a look ' }
  const requests = [recipientOf(' aiko@halden.example', [aiko]), recipientOf('New@Brevik.example', [aiko]), studio]
  expect(requests.map((recipient) => grantRequestOf(recipient, sending))).toEqual([
    { email: aiko.email, principalUserId: 'a', role: 'viewer', notify: true, message: 'Have a look' },
    { email: 'new@brevik.example', role: 'viewer', notify: true, message: 'Have a look' },
    { email: '', principalGroupId: 'g', role: 'viewer', notify: true, message: 'Have a look' },
  ])
  expect(grantRequestOf(studio, { ...sending, notify: false })).not.toHaveProperty('message')
})

it.each([
  ['aiko@halden.example; New@Brevik.example, wrong@brevik', ['a', 'new@brevik.example'], ['wrong@brevik']],
  ['AIKO@halden.example\n"Lunde, Kari" <kari@brevik.example>', ['a', 'kari@brevik.example'], []],
  ['kari@brevik.example ingrid@nordhem.example', ['kari@brevik.example'], ['ingrid@nordhem.example']],
  ['ingrid at nordhem', [], ['ingrid at nordhem']],
  [' ', [], []],
])('makes recipients of %j, and leaves what is none', (text, names, refused) => {
  const added = addEmailChips(text, [aiko], { ownEmail: 'maya@halden.example', recipients: [], grants })
  const nameOf = (one: Recipient) => (one.kind === 'user' ? one.userId : one.kind === 'email' ? one.email : one.name)
  expect([added.recipients.map(nameOf), added.refused]).toEqual([names, refused])
})
