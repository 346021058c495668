import { useTranslation } from 'react-i18next'
import { showToast } from '~/shared/ui/showToast'
import { downloadAsset, type DownloadPreset } from './downloads'
import type { LibraryFile } from './libraryFile'
import { getLifecyclePermissions } from './lifecycle'

/** Downloads files from a list and says how that went. */
export function useDownload() {
  const { t } = useTranslation('common')
  return async (files: LibraryFile[], preset?: DownloadPreset) => {
    const allowed = files.filter(({ state }) => getLifecyclePermissions(state, null).canDownload)
    if (allowed.length === 0) {
      return showToast({
        kind: 'error',
        title: t('download.cannotDownload', 'This asset cannot be downloaded'),
        text: t('download.notAvailable', 'Asset is not available for download'),
      })
    }
    showToast({ kind: 'info', title: t('download.preparing', 'Preparing download...'), duration: 1500 })
    let isWhole = true
    for (const file of allowed) isWhole = (await downloadAsset(file, preset)) && isWhole
    showToast(
      isWhole
        ? { title: t('download.started', 'Download started') }
        : { kind: 'error', title: t('download.failed', 'Download failed') },
    )
  }
}
