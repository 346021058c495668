import type { Translate } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Opens the chat, or one thread, in a window of its own. False where the browser did not let it open, which is told. */
export function openCentre(t: Translate, thread?: { channelId: string; thread: string }): boolean {
  const [address, name] = thread
    ? [`/centre?${new URLSearchParams(thread)}`, thread.thread]
    : ['/centre', 'command-centre']
  const opened = window.open(address, `zorvex-${name}`, 'width=420,height=850')
  opened?.focus()
  if (!opened) {
    const title = t(
      'chat:i18n.popupBlockedPleaseAllowPopupsFor',
      'Popup blocked. Please allow popups for this site and try again.',
    )
    showToast({ kind: 'error', title })
  }
  return opened !== null
}
