import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { appPages } from './appPages'
import { openExternal } from './openExternal'
import { toInAppPath } from './toInAppPath'

let isInstalled = false

/**
 * Keeps links to our own pages within the page, also those that ask for a new tab. Where a second window is the point, give it a
 * name or features.
 */
export function installInAppLinkInterception(): void {
  if (isInstalled || typeof document === 'undefined') return
  isInstalled = true
  try {
    const open = window.open.bind(window)
    appPages.openWindow = open
    window.open = (...call) => {
      const answer = openHere(...call)
      return answer === undefined ? open(...call) : answer
    }
  } catch {
    // Links that are clicked still stay.
  }
  // Before the script of the phone application, which knows no hosts of ours.
  window.addEventListener('click', followLink, true)
}

const isUnnamed = (target: string) => ['', '_blank', '_self'].includes(target)

/** Answers as `window.open` does, or undefined where that is left to the browser. */
function openHere(url?: string | URL, target = '', features?: string): Window | null | undefined {
  const isPlain = isUnnamed(target) && features === undefined
  const isOnPhone = isNativeShell()
  if (!isPlain && !isOnPhone) return undefined
  // A phone has one window: what was written into another one would replace the page.
  if (!url) return isOnPhone ? null : undefined
  const path = toInAppPath(String(url))
  if (path === null) return isOnPhone && isOpenedByPhone(String(url)) ? null : undefined
  if (appPages.isAtWork()) return undefined
  appPages.open(path)
  return isPlain ? null : window
}

function isOpenedByPhone(link: string): boolean {
  const url = URL.parse(link, location.href)
  if (!url || !/^https?:$/.test(url.protocol)) return false
  void openExternal(url.href)
  return true
}

function followLink(event: MouseEvent): void {
  const { button, metaKey, ctrlKey, shiftKey, altKey, target } = event
  if (event.defaultPrevented || button !== 0 || metaKey || ctrlKey || shiftKey || altKey) return
  const link = target instanceof Element ? target.closest('a[href]') : null
  if (!(link instanceof HTMLAnchorElement) || link.hasAttribute('download')) return
  const isOnPhone = isNativeShell()
  const leavesPhone = isOnPhone && /^https?:$/.test(link.protocol) && link.origin !== location.origin
  if (link.target !== '_blank' && !leavesPhone && (!isOnPhone || isUnnamed(link.target))) return
  const path = toInAppPath(link.getAttribute('href'))
  if (path === null ? !isOnPhone || !isOpenedByPhone(link.href) : appPages.isAtWork()) return
  if (path !== null) appPages.open(path)
  event.preventDefault()
}
