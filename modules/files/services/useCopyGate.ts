import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import type { LibraryFile } from './libraryFile'
import { getLifecyclePermissions } from './lifecycle'
import { useFileGate } from './useFileGate'

/**
 * Holds copies that leave the library to the rules of each file: whoever has one can keep it and pass it on. Those that anybody will
 * see, as on a website, have to be free to publish, too.
 */
export function useCopyGate(files: LibraryFile[], isPublic = false) {
  const { t } = useTranslation('files')
  const gate = useFileGate(files)

  /** Why a file stays closed; nothing as long as its rules are being read. */
  const reasonAgainst = (file: LibraryFile): string | undefined => {
    if (file.web_edit_url) return t('designStays', 'Opens in its editor')
    const { canDownload, warningMessage } = getLifecyclePermissions(file.state, null)
    if (!canDownload)
      return warningMessage
        ? t(warningMessage.key, warningMessage.english)
        : t('common:download.notAvailable', 'Asset is not available for download')
    const rules = gate.rulesOf(file)
    if (rules?.share === 'deny') return t('dam:share.restricted', 'Sharing this file is restricted')
    if (isPublic && rules?.publish === 'deny') return t('restrictedPublish', 'Publishing this file is restricted')
    return rules?.download === 'deny' ? t('restrictedDownload', 'Downloading this file is restricted') : undefined
  }

  /** Hands out a copy once that is allowed. Whoever may pass it on needs no second yes to take it along. */
  const attempt = async (file: LibraryFile, act: () => void) => {
    const reason = reasonAgainst(file)
    if (reason) return showToast({ kind: 'error', title: reason })
    const rules = await gate.askRules(file)
    if (isPublic && rules?.publish !== 'allow') return gate.attempt('publish', file, act)
    if (rules?.share === 'allow' || rules?.download === 'deny') return gate.attempt('download', file, act)
    gate.attempt('share', file, act)
  }
  return { reasonAgainst, attempt, dialog: gate.dialog }
}
