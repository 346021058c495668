import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { localText } from '~/packages/db/textStore'
import { readTokenClaims } from '~/packages/db/tokenClaims'

/** Whom this browser tells, and since which sign-in: the server forgets it with that one. Emptied when somebody signs out. */
const toldKey = 'zorvex:push'

const encoded = (bytes: ArrayBuffer | null) =>
  btoa(String.fromCharCode(...new Uint8Array(bytes ?? new ArrayBuffer())))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace(/(?<!=)=+$/, '')

const pushManager = async () => (await navigator.serviceWorker?.getRegistration())?.pushManager

/**
 * Has this browser show the person's notifications while no window is open, once it is allowed to. Answers false where
 * it can't: no service worker runs, or the browser knows no push service.
 */
export async function subscribeBrowser(userId: string): Promise<boolean> {
  const manager = await pushManager()
  if (!manager || Notification.permission !== 'granted') return false
  const { key } = await callFunction('push-key', {})
  let subscription = await manager.getSubscription()
  if (subscription && encoded(subscription.options.applicationServerKey) !== key) {
    // The server has lost its secrets since, and may not write there any more.
    await subscription.unsubscribe()
    subscription = null
  }
  subscription ??= await manager.subscribe({ userVisibleOnly: true, applicationServerKey: key })
  const { endpoint, keys } = subscription.toJSON()
  if (!endpoint || !keys) return false
  const { data } = await backendClient.auth.getSession()
  const told = `${userId} ${String(readTokenClaims(data.session?.access_token)?.session_id)} ${endpoint}`
  if (localText.get(toldKey) === told) return true
  await backendClient.rpc('subscribe_browser', { p_endpoint: endpoint, p_keys: keys }).throwOnError()
  localText.set(toldKey, told)
  return true
}

/** Nobody reads here what is meant for a person who has signed out. */
export async function unsubscribeBrowser(): Promise<void> {
  const subscription = await (await pushManager())?.getSubscription()
  await subscription?.unsubscribe()
}
