import type { AuthChangeEvent, Session } from '@supabase/supabase-js'
import { nativeAppConfig } from '~/packages/core/boot/nativeAppConfig'
import { listenToPhone, nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { localText } from '~/packages/db/textStore'
import { phonePlatform } from '~/packages/core/boot/phonePlatform'

type PushPlugin = Record<'checkPermissions' | 'requestPermissions', () => Promise<{ receive: string }>> & {
  register: () => Promise<void>
}
type Device = {
  getId: () => Promise<{ identifier?: string }>
  getInfo: () => Promise<{ osVersion?: string; appVersion?: string }>
}

const tag = '[native-push]'
/** By which this phone is told, and one that still has to be taken away from the person before. */
const [tokenKey, leftKey] = ['zorvex:phone_token', 'zorvex:left_phone_token']

const push = () => nativePlugin<PushPlugin>('PushNotifications')
const platform = () => (phonePlatform() === 'android' ? 'android' : 'ios')

let currentUserId: string | null = null
let lastRegisteredToken: string | null = null
let registeredForUserId: string | null = null
let isRegistering = false
let isListening = false
let leaving: Promise<void> | undefined

/** The service answers a phone with its token, which the backend keeps for the person. */
async function registerPushToken(token: string): Promise<void> {
  const { appId } = nativeAppConfig()
  if (!appId) return console.warn(`${tag} no __APP_CONFIG__.appId — cannot register token`)
  const userId = currentUserId
  try {
    // What is taken away late would take it from this person.
    await leaving
    const device = nativePlugin<Device>('Device')
    const [id, info] = await Promise.all([
      device?.getId().catch(() => undefined),
      device?.getInfo().catch(() => undefined),
    ])
    await callFunction('register-push-token', {
      app_id: appId,
      platform: platform(),
      token,
      device_id: id?.identifier,
      app_version: info?.appVersion,
      os_version: info?.osVersion,
    })
    localText.set(tokenKey, token)
    localText.remove(leftKey)
    if (userId === currentUserId) lastRegisteredToken = token
    console.info(`${tag} device token registered on auth event`)
  } catch (error) {
    console.warn(`${tag} register-push-token failed`, error)
  }
}

function listen(): void {
  if (isListening) return
  isListening = true
  listenToPhone<{ value?: string }>('PushNotifications', 'registration', ({ value }) => {
    if (value && value !== lastRegisteredToken && currentUserId) void registerPushToken(value)
  })
  listenToPhone('PushNotifications', 'registrationError', (error) => console.warn(`${tag} registration error`, error))
}

const answerOf = (asked: Promise<{ receive: string }>, otherwise: string) =>
  asked.then(
    ({ receive }) => receive,
    () => otherwise,
  )

/** Has the phone tell the signed-in person, once they allow it. `force` asks the service again, as tokens change. */
export async function ensureRegistered({ force = false } = {}): Promise<void> {
  const plugin = push()
  if (!plugin || isRegistering) return
  if (platform() === 'android' && nativeAppConfig().has_android_push !== true) {
    return console.info(`${tag} skipping Android register: no Firebase config`)
  }
  isRegistering = true
  try {
    listen()
    const known = await answerOf(plugin.checkPermissions(), 'prompt')
    const permission = known === 'granted' ? known : await answerOf(plugin.requestPermissions(), 'denied')
    if (permission !== 'granted') return console.info(`${tag} push permission not granted — skipping register`)
    if (!force && registeredForUserId === currentUserId) return
    registeredForUserId = currentUserId
    await plugin.register()
  } catch (error) {
    console.warn(`${tag} ensureRegistered failed`, error)
  } finally {
    isRegistering = false
  }
}

const registering: AuthChangeEvent[] = ['SIGNED_IN', 'TOKEN_REFRESHED', 'INITIAL_SESSION', 'USER_UPDATED']

function followPerson(event: AuthChangeEvent, session: Session | null): void {
  const userId = session?.user.id
  if (!userId) {
    if (event === 'SIGNED_OUT') currentUserId = lastRegisteredToken = registeredForUserId = null
    return
  }
  if (userId !== currentUserId) lastRegisteredToken = null
  currentUserId = userId
  if (registering.includes(event)) void ensureRegistered()
}

let isInstalled = false

/** Follows who is signed in on this phone, for as long as the page lives. */
export function installPushAuthHook(): void {
  if (isInstalled || !isNativeShell()) return
  isInstalled = true
  if (localText.get(leftKey)) void forgetPhone()
  backendClient.auth.onAuthStateChange(followPerson)
  listenToPhone<{ isActive: boolean }>('App', 'appStateChange', ({ isActive }) => {
    if (isActive && currentUserId) void ensureRegistered({ force: true })
  })
}

/** Nobody reads on this phone what is meant for a person who has signed out. What fails is tried again at the next start. */
export function forgetPhone(): Promise<void> {
  const token = localText.get(tokenKey) ?? localText.get(leftKey)
  if (!token) return Promise.resolve()
  localText.set(leftKey, token)
  localText.remove(tokenKey)
  leaving = callFunction('register-push-token', { token, is_leaving: true }).then(
    () => localText.remove(leftKey),
    (error: unknown) => console.warn(`${tag} the token could not be taken away`, error),
  )
  return leaving
}
