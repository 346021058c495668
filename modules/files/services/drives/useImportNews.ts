import { comma } from '~/packages/core/languages/comma'
import { uploads } from '~/modules/files/services/upload/uploads'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'

/** Names files from a drive once they are in the library. */
export function useImportNews() {
  const { t } = useTranslation('common')
  return async (files: File[]) => {
    const stored = await uploads.stored(files)
    if (stored.length === 0) return
    const names = stored.slice(0, 3).map(({ name }) => name)
    const others = stored.length > 3 ? ` +${stored.length - 3}` : ''
    showToast({
      title: t('googleDrivePicker.importedCount', 'Imported {{count}} file(s)', { count: stored.length }),
      text: names.join(comma()) + others,
      duration: 5000,
    })
  }
}
