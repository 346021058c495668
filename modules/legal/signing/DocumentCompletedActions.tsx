import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, ExternalLink, FileCheck, Paperclip, RotateCw, ShieldCheck, type LucideIcon } from 'lucide-react'
import { forTab } from '~/packages/core/files/isHarmless'
import { openExternal } from '~/packages/core/hosts/openExternal'
import { type ComingTab, openLater } from '~/packages/core/hosts/openLater'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveAgreementFileUrl } from '~/modules/legal/services/signing/resolveAgreementFileUrl'
import { attachmentName } from '~/packages/core/signing/openedSigning'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { attachmentsQuery, type WholeEnvelope } from './envelopesData'
import { downloadFile, fetchCertificate, fetchSigned, type FetchedFile } from './finishedFiles'

type FileItem = {
  kind: string
  title: string
  icon: LucideIcon
  /** Where it can be opened at once, when that is known. */
  url?: string
  fetchDownload: () => Promise<FetchedFile>
}
type Press = { item: FileItem; action: 'view' | 'download'; tab?: ComingTab }

/** What is left when all have signed: the document, its certificate, and what people attached. */
export function DocumentCompletedActions({
  envelope,
  onRefresh,
}: {
  envelope: WholeEnvelope
  onRefresh: () => Promise<unknown>
}) {
  const { t } = useTranslation('esignature')
  const { data: attachments = [] } = useQuery({
    ...attachmentsQuery(envelope.id),
    enabled: envelope.fields.some(({ type }) => type === 'attachment'),
  })
  const items: FileItem[] = [
    {
      kind: 'document',
      title: t('documentCompleted.document', 'Signed document'),
      icon: FileCheck,
      fetchDownload: () => fetchSigned(envelope),
    },
    {
      kind: 'certificate',
      title: t('documentCompleted.certificate', 'Certificate'),
      icon: ShieldCheck,
      fetchDownload: () => fetchCertificate(envelope),
    },
    ...attachments.map(({ path, signer_name }) => ({
      kind: path,
      title: `${attachmentName(path)}, ${signer_name}`,
      icon: Paperclip,
      fetchDownload: async () => ({
        url: (await resolveAgreementFileUrl({ file_path: path })) ?? undefined,
        filename: attachmentName(path),
      }),
    })),
  ]
  const regenerate = useMutation({
    mutationFn: () => callFunction('generate-signed-envelope', { envelopeId: envelope.id }),
    onSuccess: () => {
      showToast({ title: t('documentCompleted.generatingRefreshing', 'Signed document is generating. Refreshing…') })
      return onRefresh()
    },
    onError: (error) => {
      console.error('[DocumentCompletedActions] regenerate failed:', error)
      const otherwise = t('documentCompleted.couldNotRegenerate', 'Could not regenerate signed document')
      showToast({ kind: 'error', title: reasonOf(error, otherwise) })
    },
    meta: { tellsFailure: true },
  })
  const press = useMutation({
    mutationFn: async ({ item, action, tab }: Press) => {
      const { blob, url, filename } = await item.fetchDownload()
      if (action === 'download') {
        if (blob) await saveBlobToDevice(blob, filename)
        else if (url) await downloadFile(url, filename)
        else throw new Error(t('common:assetCard.downloadFailed', 'Download failed'))
        return showToast({ title: t('documentCompleted.downloaded', '{{title}} downloaded', { title: item.title }) })
      }
      const address = blob ? URL.createObjectURL(forTab(blob)) : url
      if (!address) throw new Error(t('documentCompleted.couldNotOpenFile', 'Could not open file'))
      tab?.lead(address)
      if (blob) setTimeout(() => URL.revokeObjectURL(address), 60_000)
    },
    onError: (error, { item, action, tab }) => {
      tab?.close()
      console.error(`[DocumentCompletedActions] ${action} failed:`, error)
      const otherwise =
        action === 'view'
          ? t('documentCompleted.couldNotOpenFile', 'Could not open file')
          : item.kind === 'certificate'
            ? t('envelopeDetails.toasts.failedToGenerateCertificate', 'Failed to generate certificate')
            : t('common:assetCard.downloadFailed', 'Download failed')
      showToast({ kind: 'error', title: reasonOf(error, otherwise) })
    },
    meta: { tellsFailure: true },
  })
  const isBusy = (item: FileItem, action: Press['action']) =>
    press.isPending && press.variables.item.kind === item.kind && press.variables.action === action
  const view = (item: FileItem) => {
    if (item.url) return void openExternal(item.url)
    // A tab that opens after waiting would be blocked.
    press.mutate({ item, action: 'view', tab: openLater() })
  }

  return (
    <section aria-label={t('documentCompleted.title', 'Finished documents')} className="mb-5 border-b pb-4">
      <h2 className="mb-2 text-sm font-semibold">{t('documentCompleted.title', 'Finished documents')}</h2>
      <ul>
        {items.map((item) => (
          <li key={item.kind} className="flex h-9 items-center gap-2 text-sm">
            <item.icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
            <span className="min-w-0 flex-1 truncate">{item.title}</span>
            <IconButton
              size="sm"
              icon={ExternalLink}
              label={t('documentCompleted.view', 'Open {{title}}', { title: item.title })}
              disabled={isBusy(item, 'view')}
              onClick={() => view(item)}
            />
            <IconButton
              size="sm"
              icon={Download}
              label={t('documentCompleted.download', 'Download {{title}}', { title: item.title })}
              disabled={isBusy(item, 'download')}
              onClick={() => press.mutate({ item, action: 'download' })}
            />
          </li>
        ))}
      </ul>
      {envelope.final_document_url === null && (
        <Button size="sm" icon={RotateCw} loading={regenerate.isPending} onClick={() => regenerate.mutate()}>
          {t('documentCompleted.regenerate', 'Create the signed document')}
        </Button>
      )}
    </section>
  )
}
