import { beforeEach, expect, it, vi } from 'vitest'
import type { Cookies } from './cookies'
import { createSessionStore } from './sessionStore'
import { localText } from './textStore'

function cookieJar(): Cookies {
  const jar = new Map<string, string>()
  return {
    get: (name) => jar.get(name),
    set(name, value, lifetime) {
      if (lifetime > 0) jar.set(name, value)
      else jar.delete(name)
    },
    names: () => [...jar.keys()],
  }
}

const now = () => new Date('2026-05-14T08:00:00Z')
const announce = vi.fn()
const open = (cookies = cookieJar(), cookieDomain?: string) =>
  createSessionStore({ local: localText, cookies, cookieDomain, now, announce })

beforeEach(() => {
  localStorage.clear()
  announce.mockClear()
})

const maya = { user_id: 'maya', email: 'maya@halden.example', access_token: 'a', refresh_token: 'r' }

it('answers after a reload what was stored, under the names that readers use', () => {
  open().set(maya)
  expect(open().get()).toMatchObject({
    user_id: 'maya',
    display_name: 'maya@halden.example',
    role: 'viewer',
    omnar_access_token: 'a',
    omnar_refresh_token: 'r',
  })
  expect(announce).toHaveBeenCalledOnce()
})

it('shares a sign-in with the other hosts of the platform by cookies alone', () => {
  const cookies = cookieJar()
  open(cookies, '.zorvex.example').set({ ...maya, tenant_id: 'halden', permissions: ['crm'] })
  localStorage.clear()
  const elsewhere = open(cookies, '.zorvex.example')
  expect(elsewhere.get()).toMatchObject({ user_id: 'maya', tenant_id: 'halden', permissions: ['crm'] })
  open(cookies).set(maya)
  expect(cookies.names()).toEqual([])
  elsewhere.set(maya)
  elsewhere.clear()
  elsewhere.clearCookies()
  expect(open(cookies, '.zorvex.example').get()).toBeNull()
})

it('keeps the person in mind where the browser stores nothing', () => {
  const local = { ...localText, set: () => false }
  const store = createSessionStore({ local, cookies: cookieJar(), now, announce })
  store.set(maya)
  expect(store.get()?.user_id).toBe('maya')
  expect(announce).not.toHaveBeenCalled()
})
