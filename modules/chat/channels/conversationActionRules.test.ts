import { expect, it } from 'vitest'
import { conversationActionRules } from './conversationActionRules'

it.each([
  ['dm', true, false, 'owner', 'hide'],
  ['dm', false, false, 'owner', ''],
  ['group_chat', true, false, 'editor', 'leave'],
  ['group_chat', true, false, 'admin', 'leave archive'],
  ['group_chat', false, false, 'admin', ''],
  ['channel', true, false, 'editor', 'leave'],
  ['channel', false, false, 'admin', 'archive'],
  ['channel', true, true, 'admin', ''],
  ['channel', true, true, 'owner', 'archive'],
] as const)('%s, member %s, general %s: %s may %s', (type, isMember, isGeneral, workspaceRole, may) => {
  const { canHide, canLeave, canArchive } = conversationActionRules({ type, isMember, isGeneral, workspaceRole })
  expect([canHide && 'hide', canLeave && 'leave', canArchive && 'archive'].filter(Boolean).join(' ')).toBe(may)
})
