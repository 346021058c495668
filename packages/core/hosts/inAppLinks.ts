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
    window.open = (...call) => (isOpenedHere(...call) ? null : open(...call))
  } catch {
    // Links that are clicked still stay.
  }
  // Before the script of the phone application, which knows no hosts of ours.
  window.addEventListener('click', followLink, true)
}

function isOpenedHere(url?: string | URL, target = '', features?: string): boolean {
  if (!url || !['', '_blank', '_self'].includes(target)) return false
  // A phone has one window: nothing there could reach the one that opened it.
  const isPlain = features === undefined || (isNativeShell() && /^(noopener|noreferrer|,|\s)*$/.test(features))
  if (!isPlain) return false
  const path = toInAppPath(String(url))
  if (path !== null) appPages.open(path)
  else if (isNativeShell()) return isOpenedByPhone(String(url))
  return path !== null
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
  const leavesPhone = isNativeShell() && /^https?:$/.test(link.protocol) && link.origin !== location.origin
  if (link.target !== '_blank' && !leavesPhone) return
  const path = toInAppPath(link.getAttribute('href'))
  if (path !== null) appPages.open(path)
  else if (!isNativeShell() || !isOpenedByPhone(link.href)) return
  event.preventDefault()
}
