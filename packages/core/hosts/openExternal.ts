import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { appPages } from './appPages'
import { toInAppPath } from './toInAppPath'

type InAppBrowser = { open: (options: { url: string }) => Promise<void> }

/** What the phone application does not know it does not open. Elsewhere browsers open everything. */
const isNativeAllowedUrl = (url: string) => window.__ngBrowserAllowed?.(url) !== false

/**
 * Opens a web address: a page of ours in its place, and everything else beside the application, on a phone in a browser above
 * it that leads back. `sameTab` leaves this page for it.
 */
export async function openExternal(address: string, { sameTab = false } = {}): Promise<void> {
  const url = URL.parse(address)
  if (!url) throw new Error(`openExternal: refusing a non-absolute URL: ${address}`)
  if (!/^https?:$/.test(url.protocol)) throw new Error(`openExternal: refusing non-http(s) scheme: ${url.protocol}`)
  const path = toInAppPath(url.href)
  if (path !== null) return appPages.open(path)
  // Browsers let a window open only at the click itself: nothing may wait before.
  if (isNativeShell()) {
    // Pages for people outside lie within the application, too.
    if (url.origin === location.origin) return location.assign(url.pathname + url.search + url.hash)
    if (!isNativeAllowedUrl(url.href)) {
      console.warn('[open-external] Blocked:', url.href)
      return appPages.refuse(url.href)
    }
    try {
      const browser = nativePlugin<InAppBrowser>('Browser')
      if (!browser) throw new Error('The phone lends no browser')
      return await browser.open({ url: url.href })
    } catch (error) {
      console.warn('[open-external] The phone could not open its browser, a window opens instead:', error)
    }
  }
  if (sameTab) location.replace(url.href)
  else appPages.openWindow(url.href, '_blank', 'noopener,noreferrer')
}
