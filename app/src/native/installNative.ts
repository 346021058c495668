import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { appPages } from '~/packages/core/hosts/appPages'
import { installPushAuthHook } from '~/packages/core/push/phonePush'
import { translations } from '~/packages/core/translations'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showToast } from '~/shared/ui/showToast'
import { handleBackButton } from './backButton'
import { lockViewportZoom } from './lockViewportZoom'
import { followSharedFiles } from './sharedFiles'

/** From the phone's list of applications a file is printed, kept or sent. */
async function handOnPaper(makePage: () => string | Promise<string>): Promise<boolean> {
  try {
    const [{ paperAsPdf }, page] = await Promise.all([import('~/modules/exchange/services/pdf/paperAsPdf'), makePage()])
    const title = new DOMParser().parseFromString(page, 'text/html').title || 'Document'
    await saveBlobToDevice(await paperAsPdf(page, title), `${title}.pdf`)
    return true
  } catch (error) {
    console.warn('[print]', error)
    const { t } = translations
    showToast({
      kind: 'error',
      title: t('sales:print.failed', 'This could not be printed'),
      text: t('sales:print.tryAgain', 'Check your connection, then try again'),
    })
    return false
  }
}

let isInstalled = false

/** What lasts as long as the page. */
export function installNative(): void {
  if (isInstalled) return
  isInstalled = true
  const { t } = translations
  lockViewportZoom()
  installPushAuthHook()
  followSharedFiles()
  window.__nativeBackHandler = handleBackButton
  window.__cap_dl_failed = (name) =>
    showToast({ kind: 'error', title: t('common:phone.notSaved', '{{name}} could not be saved', { name }) })
  window.__cap_share_title = (act) =>
    act === 'save' ? t('common:phone.saveOrShare', 'Save or share') : t('common:phone.share', 'Share')
  appPages.print = handOnPaper
  appPages.refuse = (address) =>
    showToast({
      kind: 'error',
      title: t('common:phone.notInApp', 'This page can’t be opened in the app'),
      action: {
        label: t('common:phone.copyAddress', 'Copy address'),
        onClick: () => void copyTextToClipboard(address),
      },
    })
}
