import type { Backend } from '~/backend/server/backend'
import { sendToAndroid } from './sendToAndroid'
import { sendToIphone } from './sendToIphone'
import { type PushMessage, sendPush, shortened } from './sendPush'
import type { PushKeys } from './sealPush'

/** A row of `push_subscriptions`: a browser has an endpoint with keys, a phone a token. */
export type Device = { platform: string | null; endpoint: string | null; keys: PushKeys | null; token: string | null }

/** Whether this copy has an account at the push service of the makers. */
export const reachedPhones = () => ({
  android: Boolean(process.env.ANDROID_PUSH_ACCOUNT),
  ios: Boolean(process.env.APPLE_PUSH_KEY),
})

/** Shows a message on a device of a person. Answers false when nobody is reached there any more. */
export async function sendToDevice(backend: Backend, device: Device, message: PushMessage): Promise<boolean> {
  const { platform, endpoint, keys, token } = device
  if (platform === 'web') return endpoint && keys ? sendPush(backend, { endpoint, keys }, message) : false
  if (!token) return false
  const phones = reachedPhones()
  if (platform === 'android' && phones.android) return sendToAndroid(token, shortened(message))
  if (platform === 'ios' && phones.ios) return sendToIphone(token, shortened(message))
  return true
}
