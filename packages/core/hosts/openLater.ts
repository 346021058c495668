import { isNativeShell } from '~/packages/core/boot/nativeShell'

/** A tab whose address is still being asked for: browsers let none open after waiting. */
export type ComingTab = {
  /** Answers false where the browser let no tab open. */
  lead: (address: string) => boolean
  close: () => void
}

/**
 * Call it while a click is handled; `features` are those of a small window. The phone application has one window, and opens the
 * address once it is known.
 */
export function openLater(features?: string): ComingTab {
  if (isNativeShell()) {
    return {
      lead(address) {
        // Files that the page made are taken over by the phone.
        if (/^https?:/.test(address)) void import('./openExternal').then((file) => file.openExternal(address))
        else window.open(address)
        return true
      },
      close: () => undefined,
    }
  }
  const tab = window.open('', '_blank', features)
  // What is shown there may be a file of somebody else.
  if (tab) tab.opener = null
  return {
    lead(address) {
      if (tab) tab.location.href = address
      return tab !== null
    },
    close: () => tab?.close(),
  }
}
