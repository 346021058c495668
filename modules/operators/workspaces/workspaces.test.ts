import { expect, it } from 'vitest'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import { describeAppOrigin, normalizeSlug, substanceLines } from './workspaces'

const english = (_key: string, words: string, values = {}) => fillPlaceholders(words, values)
const made = (created_via: string | null, app_flavor_label: string | null = null, key: string | null = null) =>
  describeAppOrigin({ created_via, app_flavor_label, created_store_app_key: key }, english)

it.each([
  [made('ios', 'Kiln', 'kiln-app'), 'iOS · Kiln'],
  [made('android', null, 'kiln-app'), 'Android · kiln-app'],
  [made('ios'), 'iOS'],
  [made('web', 'Kiln'), 'Web'],
  [made(null), 'Unknown'],
])('says where a workspace was made', (origin, words) => expect(origin.chipText).toBe(words))

it('makes an address of what was typed', () => expect(normalizeSlug('Åse’s Kiln!')).toBe('-se-s-kiln-'))

it('lists at most three counters of each module, and nothing that is empty', () => {
  const summary = {
    _meta: { version: 2 },
    files: { bytes: 90_000, files: 1200, folders: 0 },
    chat: { messages: 0 },
    customers: { contacts: 3, companies: 2, open_deals: 1, notes: 9 },
  }
  expect(substanceLines(summary, 'en', english)).toEqual([
    'files: 1,200 files',
    'customers: 3 contacts, 2 companies, 1 open deals',
  ])
})
