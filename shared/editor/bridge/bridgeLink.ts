import { AppBridge } from './AppBridge'
import { isBridgeAsked, launchAddress } from './isBridgeAsked'
import { readLaunchContext } from './launchContext'

let appBridge: AppBridge | undefined

/** The link to the application around the page, made where the address asks for it: that of the first page, or of the editor. */
export function openAppBridge(): AppBridge | undefined {
  if (appBridge || !isBridgeAsked()) return appBridge
  const first = URL.parse(launchAddress())?.searchParams
  if (!readLaunchContext().enabled && !readLaunchContext(first).enabled) return undefined
  appBridge = new AppBridge()
  appBridge.publish()
  return appBridge
}
