import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'

export type NotificationPermissionState = 'granted' | 'denied' | 'prompt' | 'unknown'
type PushPlugin = Record<'checkPermissions' | 'requestPermissions', () => Promise<{ receive: string }>>

const states = ['granted', 'denied', 'prompt'] as const
/** After one refusal some phones add to "prompt" that they want a reason next time. */
const stateOf = (said: string) => states.find((state) => said.startsWith(state)) ?? 'unknown'
const phone = () => nativePlugin<PushPlugin>('PushNotifications')

/** Whether this browser, or this phone, may show news by itself. */
export async function getNotificationPermissionStatus(): Promise<NotificationPermissionState> {
  if (!isNativeShell()) {
    if (!('Notification' in window)) return 'unknown'
    return Notification.permission === 'default' ? 'prompt' : Notification.permission
  }
  try {
    const said = await phone()?.checkPermissions()
    console.info('[NotificationPrompt] Native permission check:', said?.receive)
    return stateOf(said?.receive ?? '')
  } catch (error) {
    console.warn('[NotificationPrompt] Failed to check native permissions:', error)
    return 'unknown'
  }
}

export async function askForPermission(): Promise<NotificationPermissionState> {
  if (isNativeShell()) return stateOf((await phone()?.requestPermissions())?.receive ?? '')
  const said = await Notification.requestPermission()
  return said === 'default' ? 'prompt' : said
}
