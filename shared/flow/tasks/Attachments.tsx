import { Paperclip, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import type { Attachment } from '~/shared/flow/tasks/useAttachments'

type Props = {
  files: Attachment[]
  /** While they are still being put together. */
  onRemove?: (file: Attachment) => void
}

/** Files of a comment or a request; a click opens them. */
export function Attachments({ files, onRemove }: Props) {
  const { t } = useTranslation('work')
  const open = async ({ storageKey }: Attachment) => {
    const { [storageKey]: url } = await resolveStorageKeys([storageKey], 'hub_assets')
    if (url) window.open(url, '_blank', 'noopener')
    else showToast({ title: t('fileFailed', 'The file could not be opened'), kind: 'error' })
  }
  return files.map((file) =>
    onRemove ? (
      <span key={file.storageKey} className="flex items-center gap-1 text-sm">
        <Paperclip size={14} aria-hidden />
        <span className="min-w-0 flex-1 truncate">{file.name}</span>
        <IconButton icon={X} size="xs" label={t('common:remove', 'Remove')} onClick={() => onRemove(file)} />
      </span>
    ) : (
      <Button key={file.storageKey} variant="link" size="sm" icon={Paperclip} onClick={() => void open(file)}>
        {file.name}
      </Button>
    ),
  )
}
