import { File as FileIcon, X } from 'lucide-react'
import { megabyte } from '~/packages/core/files/megabyte'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { useFileSource } from './useFileSource'

type Props = { file: File; onRemove: () => void }

/** "1.2 MB", and never less than "1 KB". */
export function attachmentSize(bytes: number): string {
  if (bytes > megabyte) return `${(bytes / megabyte).toFixed(1)} MB`
  return `${Math.max(1, Math.round(bytes / 1024))} KB`
}

export function AttachmentChip({ file, onRemove }: Props) {
  const { t } = useTranslation('feedback')
  const picture = useFileSource(file)
  return (
    <span className="inline-flex h-9 max-w-60 items-center gap-2 rounded-md border bg-card ps-1.5 pe-1 text-xs">
      {file.type.startsWith('image/') ? (
        <img ref={picture} alt="" className="size-6 shrink-0 rounded-xs object-cover" />
      ) : (
        <FileIcon size={16} className="ms-1 shrink-0 text-subtle-foreground" aria-hidden />
      )}
      <span className="min-w-0 truncate" title={file.name}>
        {file.name}
      </span>
      <span className="tnum shrink-0 text-subtle-foreground">· {attachmentSize(file.size)}</span>
      <IconButton icon={X} size="xs" label={t('remove', 'Remove {{name}}', { name: file.name })} onClick={onRemove} />
    </span>
  )
}
