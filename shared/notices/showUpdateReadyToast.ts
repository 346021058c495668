import { deleteCaches } from '~/packages/core/boot/freshStart'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { saveOpenWork } from '~/packages/core/boot/openWork'
import { translations } from '~/packages/core/translations'
import { localText, tabText } from '~/packages/db/textStore'
import { showToast } from '~/shared/ui/showToast'

const reloadedKey = 'zorvex:update-reload'
const longestPurge = 1500
let isShowing = false

/** A phone application brings its own updates, and an embedded page belongs to the one around it. */
const isUnwanted = () => isNativeShell() || window.parent !== window

async function reloadNow(): Promise<void> {
  const { t } = translations
  try {
    await saveOpenWork()
  } catch {
    showToast({
      kind: 'error',
      title: t('common:update.notSaved', 'Your work could not be saved'),
      text: t('common:update.stay', 'Nothing on the page is lost. Save it, then reload.'),
    })
    return
  }
  tabText.set(reloadedKey, '1')
  await Promise.race([deleteCaches('own'), new Promise((resolve) => setTimeout(resolve, longestPurge))])
  location.reload()
}

/** Offers the release that has replaced this one. Answers whether that is on the screen. */
export function showUpdateReadyToast(): boolean {
  if (isShowing) return true
  if (tabText.get(reloadedKey) === '1') {
    tabText.remove(reloadedKey)
    return false
  }
  if (isUnwanted()) return false
  if (!import.meta.env.PROD && localText.get('__test_update_ui') !== '1') {
    console.warn(
      '[GlobalErrorHandler] Suppressed update toast (dev environment). Set localStorage.__test_update_ui to "1" to see it.',
    )
    return false
  }
  isShowing = true
  // The notice says that the work is saved, so it is.
  saveOpenWork().then(offerReload, () => (isShowing = false))
  return true
}

function offerReload(): void {
  const { t } = translations
  showToast({
    kind: 'info',
    title: t('common:update.ready', '🚀 A new version is ready'),
    text: t(
      'common:update.readyText',
      'The app was updated while you were using it. Reload now to get the latest version — your work has been saved.',
    ),
    action: { label: t('common:update.reload', 'Reload now'), onClick: () => void reloadNow() },
    closeLabel: t('common:update.later', 'Later'),
    duration: Infinity,
    onClose: () => (isShowing = false),
  })
}
