import { useMutation } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { openLater } from '~/packages/core/hosts/openLater'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { IconButton } from '~/shared/ui/IconButton'

export const equityBucket = 'equity-documents'

/** The tab opens with the click, as browsers refuse one that comes later. */
async function openDocument(path: string) {
  const tab = openLater()
  const { data, error } = await backendClient.storage.from(equityBucket).createSignedUrl(path, 3600)
  if (data && tab.lead(data.signedUrl)) return
  tab.close()
  throw error ?? new Error('The browser opened no tab')
}

/** Opens a stored paper of the register; nothing where there is none. */
export function StoredDocumentButton({ path, label }: { path: string | null; label: string }) {
  const { t } = useTranslation('equity')
  const open = useMutation({
    mutationFn: openDocument,
    meta: { failureTitle: t('i18n.couldNotOpenDocument', 'Could not open document') },
  })
  if (!path) return null
  return <IconButton icon={FileText} label={label} loading={open.isPending} onClick={() => open.mutate(path)} />
}
