import type { HostWindow } from './launchContext'

/** Carries messages to the application around the page. In a plain browser nobody hears them. */
export class BridgeTransport {
  send(cmd: string, params: object = {}): void {
    const host: HostWindow = window
    if (host.Android?.trigger) {
      try {
        host.Android.trigger(JSON.stringify({ cmd, params }))
      } catch (error) {
        console.warn('[AppBridge:Transport] Android trigger failed:', error)
      }
      return
    }
    try {
      host.webkit?.messageHandlers?.main?.postMessage({ cmd, params })
    } catch (error) {
      console.warn('[AppBridge:Transport] iOS postMessage failed:', error)
    }
  }
}
