import '~/app/src/followLinks'
import { inSurface } from '~/app/src/installed/inSurface'
import { appPages } from '~/packages/core/hosts/appPages'
import { toInAppPath } from '~/packages/core/hosts/toInAppPath'

/** Shows the page that the phone names. Whatever is none of ours leads nowhere. */
export function openFromPhone(link: string): void {
  const path = toInAppPath(link)
  if (path === null) return console.warn('[native] No page of ours:', link)
  return appPages.open(inSurface(path))
}
