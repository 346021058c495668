import { FileText, Signature } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { getLifecyclePermissions } from '~/modules/files/services/lifecycle'
import type { FileGate } from '~/modules/files/services/useFileGate'
import { canBeDocument, useOpenAsDocument } from '~/modules/files/services/useOpenAsDocument'
import { canBeSigned, useSignFile } from '~/modules/files/services/useSignFile'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { MenuEntry } from '~/shared/ui/menuEntries'

/** How one goes on from a file, which stays as it is: as a document, or to whoever signs it. */
export function useOnwards(gate: FileGate): (file: LibraryFile) => MenuEntry[] {
  const { t } = useTranslation('files')
  const { canAccess } = useModuleAccess()
  const openAsDocument = useOpenAsDocument()
  const sign = useSignFile()
  return (file) => [
    canAccess('create', 'contribute') &&
      canBeDocument(file) && {
        label: t('toDocument', 'Convert to document'),
        icon: FileText,
        onSelect: () => openAsDocument.mutate(file),
      },
    canAccess('esignature', 'contribute') &&
      canBeSigned(file) &&
      getLifecyclePermissions(file.state, null).canDownload && {
        label: t('sendToSign', 'Send for signature'),
        icon: Signature,
        onSelect: () => gate.attempt('download', file, () => sign.mutate(file)),
      },
  ]
}
