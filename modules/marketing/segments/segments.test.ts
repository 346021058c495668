import { expect, it } from 'vitest'
import { classifyMemberLoadError, membersFileName } from './segments'

it.each([
  [{ message: 'TypeError: Failed to fetch' }, 'loadErrorNetwork'],
  [{ code: '57014', message: 'permission denied' }, 'loadErrorTimeout'],
  [{ code: '42501', message: '' }, 'loadErrorPermission'],
  [{ status: 503 }, 'loadErrorServer'],
  [{ code: '22P02', message: 'No uuid' }, 'loadError'],
])('says why people could not be loaded: %j', (failure, key) => {
  expect(classifyMemberLoadError(failure).key).toBe(`segments.members.${key}`)
})

it.each([
  ['Q3 / VIP Leads!', 'q3_vip_leads_members'],
  ['***', 'list_members'],
  ['', 'list_members'],
])('names the file of %j', (list, name) => expect(membersFileName(list)).toBe(name))
