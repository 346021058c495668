import type { AuthChangeEvent, Session } from '@supabase/supabase-js'
import { expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { forgetPhone, installPushAuthHook } from './phonePush'

it('has the phone tell whoever is signed in, and nobody who has left', async () => {
  const listeners = new Map<string, (news: object) => void>()
  const addListener = async (event: string, listener: (news: object) => void) => {
    listeners.set(event, listener)
    return { remove: async () => undefined }
  }
  const register = vi.fn(async () => listeners.get('registration')?.({ value: 'token' }))
  const checkPermissions = vi.fn(async () => ({ receive: 'granted' }))
  const PushNotifications = { addListener, register, checkPermissions, requestPermissions: checkPermissions }
  const Plugins = { PushNotifications, App: { addListener } }
  vi.stubGlobal('Capacitor', { Plugins, isNativePlatform: () => true, getPlatform: () => 'android' })
  vi.stubGlobal('__APP_CONFIG__', { appId: 'app', has_android_push: true })
  vi.spyOn(console, 'info').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
  const sent: unknown[] = []
  let isAway = false
  vi.spyOn(backendClient.functions.constructor.prototype, 'invoke').mockImplementation(
    async (_name: unknown, options: unknown) => {
      sent.push(Reflect.get(Object(options), 'body'))
      return isAway ? { data: null, error: new Error('The server is away') } : { data: {}, error: null }
    },
  )
  const asked = () => sent.splice(0)

  let tell: (event: AuthChangeEvent, session: Session | null) => unknown = () => undefined
  const follow = vi.spyOn(backendClient.auth, 'onAuthStateChange')
  follow.mockImplementation((listener: typeof tell) => {
    tell = listener
    return { data: { subscription: { id: '', callback: listener, unsubscribe: () => undefined } } }
  })
  const signIn = (id: string) => tell('SIGNED_IN', { user: { id } } as Session)
  installPushAuthHook()

  signIn('maya')
  await vi.waitFor(() => expect(localStorage.getItem('zorvex:phone_token')).toBe('token'))
  expect(asked()).toMatchObject([{ app_id: 'app', platform: 'android', token: 'token' }])
  // Coming back asks the phone again, and the backend only where the token is another one.
  signIn('maya')
  await new Promise((resolve) => setTimeout(resolve))
  expect(register).toHaveBeenCalledOnce()
  listeners.get('appStateChange')?.({ isActive: true })
  await vi.waitFor(() => expect(register).toHaveBeenCalledTimes(2))
  expect(asked()).toEqual([])

  isAway = true
  await forgetPhone()
  isAway = false
  await forgetPhone()
  expect(asked()).toEqual([
    { token: 'token', is_leaving: true },
    { token: 'token', is_leaving: true },
  ])
  tell('SIGNED_OUT', null)
  signIn('jonas')
  await vi.waitFor(() => expect(asked()).toMatchObject([{ token: 'token', app_id: 'app' }]))
})
