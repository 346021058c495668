import { inAppPath } from '~/packages/core/hosts/inAppPath'
import { workerScope, type PageWindow } from './workerScope'

type PushPayload = { title?: string; body?: string; tag?: string; url?: string }

function payloadOf(text: string): PushPayload {
  try {
    const payload: unknown = JSON.parse(text)
    if (payload && typeof payload === 'object') return payload
  } catch {
    // Plain words are a message, too.
  }
  return { title: 'Zorvex', body: text }
}

const isOurs = ({ url }: PageWindow) => URL.parse(url)?.origin === location.origin

/** Whoever writes to a whole channel wants to be heard. */
const isForEveryone = (tag: string) => tag.startsWith('chat-broadcast_mention')

/** Whoever has a page in view is told of new mail there. */
const isToldByPage = async (tag: string) => {
  if (!tag.startsWith('mail-')) return false
  const pages = await workerScope.clients.matchAll({ type: 'window', includeUncontrolled: true })
  return pages.some((page) => isOurs(page) && page.visibilityState === 'visible')
}

export async function showNotice(text: string): Promise<void> {
  const { title = 'Zorvex', body = '', tag = 'zorvex-notification', url = '/' } = payloadOf(text)
  if (await isToldByPage(tag)) return
  const icon = '/icons/icon-192.png'
  const options = {
    body,
    icon,
    badge: icon,
    tag,
    // The second message under a name is as new as the first.
    renotify: true,
    data: { url },
    ...(isForEveryone(tag) && { requireInteraction: true, vibrate: [200, 100, 200, 100, 200] }),
  }
  return workerScope.registration.showNotification(title, options)
}

/** Shows what a notice is about in a window that is open, else in a new one. */
export async function openNotice(address: string): Promise<void> {
  const url = inAppPath(address, location.origin)
  const windows = await workerScope.clients.matchAll({ type: 'window', includeUncontrolled: true })
  for (const page of windows.filter(isOurs)) {
    try {
      await page.focus()
      return page.postMessage({ type: 'SW_NAVIGATE', url })
    } catch {
      // The next one may come forward.
    }
  }
  await workerScope.clients.openWindow?.(url)
}
