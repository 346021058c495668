import { File as FileIcon, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isShownImage } from '~/packages/core/files/isShownImage'
import { IconButton } from '~/shared/ui/IconButton'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { fileSize } from '~/shared/files/fileSize'

type Props = { files: File[]; onRemove: (file: File) => void }

/** What goes along with the message. */
export function PendingFiles({ files, onRemove }: Props) {
  const { t } = useTranslation('chat')
  const { locale } = useLocaleFormat()
  if (files.length === 0) return null
  return (
    <ul className="flex max-h-40 flex-wrap gap-2 overflow-y-auto px-3 pb-2">
      {files.map((file, index) => (
        <li
          key={`${index} ${file.name}`}
          className="flex max-w-60 items-center gap-2 rounded-md border py-1 ps-1.5 pe-1 text-xs"
        >
          {isShownImage(file.type) ? <Preview file={file} /> : <FileIcon size={16} aria-hidden />}
          <span className="min-w-0">
            <span className="block truncate font-medium">{file.name}</span>
            <span className="tnum text-muted-foreground">{fileSize(file.size, locale)}</span>
          </span>
          <IconButton
            icon={X}
            size="xs"
            label={t('removeFile', 'Remove {{name}}', { name: file.name })}
            onClick={() => onRemove(file)}
          />
        </li>
      ))}
    </ul>
  )
}

function Preview({ file }: { file: File }) {
  const show = (picture: HTMLImageElement) => {
    const url = URL.createObjectURL(file)
    picture.src = url
    return () => URL.revokeObjectURL(url)
  }
  return <img ref={show} alt="" className="size-8 rounded-sm object-cover" />
}
