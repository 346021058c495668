/*
 * Checks the landing address against a real team in the backend, with two guarded paths: one by
 * role, one by app. The cases in the first test depend on their order, since the inserted app row
 * changes what the shop path answers.
 */
import { expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { resolveLandingAfterSwitch } from './resolveLandingAfterSwitch'

const team = await newTeam('editor')
const { editor } = team.people
const rules = { '/team': { requiredRole: 'admin' as const }, '/shop': { anyApp: ['epos'] } }

const landOn = (pathname: string, userId = editor.userId) =>
  resolveLandingAfterSwitch(team.workspaceId, userId, { pathname, search: '?a=b', hash: '#c' }, (path) =>
    path === '/team' || path === '/shop' ? rules[path] : undefined,
  )

it('stays on a page that is theirs in the other workspace, as it is today', async () => {
  await backendClient.auth.signInWithPassword(editor)
  expect(await landOn('/team')).toBe('/home')
  // Search and hash survive when the person may stay.
  expect(await landOn('/shop')).toBe('/shop?a=b#c')
  const apps = backendItself().from('workspace_apps')
  await apps.insert({ workspace_id: team.workspaceId, app_id: 'crm' }).throwOnError()
  // The page asks for "epos", and the workspace now lists only "crm".
  expect(await landOn('/shop')).toBe('/home')
  // An empty user id goes Home before anything is asked.
  expect(await landOn('/customers', '')).toBe('/home')
})

it('lands on Home when nothing can be asked', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(backendClient, 'from').mockImplementation(() => {
    throw new Error('The client is gone')
  })
  expect(await landOn('/customers')).toBe('/home')
})
