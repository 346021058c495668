import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { openExternal } from '~/packages/core/hosts/openExternal'
import type { SocialPlatform } from './shareService'

/** Opens a page beside this one, which learns nothing of it. False where the browser lets no window open. */
export function openBeside(address: string): boolean {
  if (isNativeShell()) {
    void openExternal(address)
    return true
  }
  // Asked for without an opener, the answer would be the same as for a blocked one.
  const tab = window.open('', '_blank')
  if (!tab) return false
  tab.opener = null
  const link = tab.document.createElement('a')
  link.href = address
  link.referrerPolicy = 'no-referrer'
  tab.document.body.append(link)
  link.click()
  return true
}

/** In milliseconds: so long an app takes to come up, and how late the timer of a page that slept may be. */
const untilMissing = 1500
const untilLate = 2000
const untilForgotten = 2500

/** The app of the network where it is installed, else its page. */
function openApp(scheme: string, address: string | undefined): void {
  const started = Date.now()
  const timer = setTimeout(() => {
    if (Date.now() - started < untilLate && address) openBeside(address)
  }, untilMissing)
  const look = () => document.hidden && clearTimeout(timer)
  document.addEventListener('visibilitychange', look)
  setTimeout(() => document.removeEventListener('visibilitychange', look), untilForgotten)
  location.assign(scheme)
}

/** Opens a network for a new post. Where no window opens it answers the address. */
export function openNetwork(
  { nativeScheme, webUrl, supportsDirectShare }: SocialPlatform,
  text: string,
): { blocked?: string } {
  const withText = (start: string) => (supportsDirectShare ? start + encodeURIComponent(text) : start)
  const address = webUrl && withText(webUrl)
  if (isNativeShell() && nativeScheme) openApp(withText(nativeScheme), address)
  else if (address && !openBeside(address)) return { blocked: address }
  return {}
}
