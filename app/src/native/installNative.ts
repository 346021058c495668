import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { appPages } from '~/packages/core/hosts/appPages'
import { installPushAuthHook } from '~/packages/core/push/phonePush'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { handleBackButton } from './backButton'
import { lockViewportZoom } from './lockViewportZoom'
import { followSharedFiles } from './sharedFiles'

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
  appPages.refuse = (address) =>
    showToast({
      kind: 'error',
      title: t('common:phone.notInApp', "This page can't be opened in the app"),
      action: {
        label: t('common:phone.copyAddress', 'Copy address'),
        onClick: () => void copyTextToClipboard(address),
      },
    })
}
