import type { Translate } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Opens the chat in a window of its own. False where the browser did not let it open, which is told. */
export function openCentre(t: Translate): boolean {
  const opened = window.open('/centre', 'zorvex-command-centre', 'width=420,height=850')
  opened?.focus()
  if (!opened) {
    const title = t(
      'i18n.popupBlockedPleaseAllowPopupsFor',
      'Popup blocked. Please allow popups for this site and try again.',
    )
    showToast({ kind: 'error', title })
  }
  return opened !== null
}
