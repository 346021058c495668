import { expect, it } from 'vitest'
import { editorKindForPath, shouldQuietTriageAlert } from './shouldQuietTriageAlert'

const atWork = {
  channelId: 'kiln',
  pathname: '/customers/deals',
  tabVisible: true,
  isDND: false,
  editorPrefs: { design: 'muted', docs: 'on' },
} as const

it.each([
  ['on another page', {}, false],
  ['in a hidden tab', { tabVisible: false }, true],
  ['at a quiet hour', { isDND: true }, true],
  ['in an editor without sounds', { pathname: '/create/editor' }, true],
  ['in an editor with sounds', { pathname: '/create/document-editor' }, false],
  ['reading that conversation', { activeChannelId: 'kiln' }, true],
  ['with that conversation in the dock', { dockOpenChannelId: 'kiln' }, true],
  ['with another one open', { activeChannelId: 'shop', dockOpenChannelId: 'photos' }, false],
])('%s', (_where, difference, isQuiet) => {
  expect(shouldQuietTriageAlert({ ...atWork, ...difference })).toBe(isQuiet)
})

it('knows editors by their addresses', () => {
  const paths = ['/create/website-editor', '/create/documents', '/create/', '/create', '/home']
  expect(paths.map(editorKindForPath)).toEqual(['website', 'docs', 'design', undefined, undefined])
})
