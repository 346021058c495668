import { expect, it } from 'vitest'
import { providerOfState } from './providerOfState'

it.each([
  [null, 'unknown'],
  ['{"provider":"dropbox","workspaceId":"w"}', 'dropbox'],
  ['{"workspaceId":"w"}', 'google-drive'],
  ['{"workspaceId":"w","from":"microsoft"}', 'onedrive'],
  [btoa('{"workspaceId":"w"}'), 'dropbox'],
  [btoa('{}'), 'unknown'],
  ['no state of ours', 'cloud-storage'],
])('knows who answers with the state %s', (state, provider) => {
  expect(providerOfState(state)).toBe(provider)
})
