import { plugins } from './shell'

/** The button that a phone has for going back. */
export function followBackButton(): void {
  const app = plugins().App
  app?.addListener('backButton', ({ canGoBack }) => {
    try {
      if (window.__nativeBackHandler && window.__nativeBackHandler() !== false) return
    } catch {
      // A page that fails holds nobody back.
    }
    if (canGoBack) history.back()
    else app.exitApp()
  })
}
