import { Paperclip, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AttachmentList } from '~/shared/files/AttachmentList'
import { IconButton } from '~/shared/ui/IconButton'
import type { Attachment } from '~/shared/flow/tasks/useAttachments'

/** Files that are being put together for a comment or a request. */
export function ChosenAttachments({ files, onRemove }: { files: Attachment[]; onRemove: (file: Attachment) => void }) {
  const { t } = useTranslation('common')
  return files.map((file) => (
    <span key={file.storageKey} className="flex items-center gap-1 text-sm">
      <Paperclip size={14} aria-hidden />
      <span className="min-w-0 flex-1 truncate">{file.name}</span>
      <IconButton icon={X} size="xs" label={t('remove', 'Remove')} onClick={() => onRemove(file)} />
    </span>
  ))
}

/** Files of a comment or a request. */
export const Attachments = ({ files }: { files: Attachment[] }) => (
  <AttachmentList
    heading={null}
    bucket="hub_assets"
    attachments={files.map(({ name, storageKey, mimeType, size }) => ({
      filename: name,
      storage_key: storageKey,
      content_type: mimeType,
      size,
    }))}
  />
)
