import { File as FileIcon, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { IconButton } from '~/shared/ui/IconButton'
import { useFileSource } from './useFileSource'

type Props = { file: File; onRemove: () => void }

export function AttachmentChip({ file, onRemove }: Props) {
  const { t, i18n } = useTranslation('feedback')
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
      <span className="tnum shrink-0 text-subtle-foreground">· {writeBytes(file.size, i18n.language)}</span>
      <IconButton icon={X} size="xs" label={t('remove', 'Remove {{name}}', { name: file.name })} onClick={onRemove} />
    </span>
  )
}
