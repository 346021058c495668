import { CircleAlert, File as FileIcon, Image, LoaderCircle, Paperclip, RotateCw, X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { takeShown } from '~/shared/ui/takeShown'
import type { ComposedFiles } from './composedMail'

/** The files that go along, also while they are on their way. */
export function FileChips({ files: { items, onRemove, onRetry } }: { files: ComposedFiles }) {
  const { t, i18n } = useTranslation('writing')
  if (items.length === 0) return null
  return (
    <ul aria-label={t('files.list', 'Attachments')} className="mt-3 flex flex-wrap gap-2">
      {items.map(({ id, name, size, isUploading, problem }) => (
        <li
          key={id}
          className={classes(
            'flex h-11 max-w-full min-w-0 items-center gap-2.5 rounded-md border ps-2 pe-1 text-sm',
            problem && 'border-destructive',
          )}
        >
          <span className="flex size-7 shrink-0 items-center justify-center rounded-sm bg-muted text-muted-foreground">
            {isUploading ? (
              <LoaderCircle size={16} className="animate-spin" aria-hidden />
            ) : problem ? (
              <CircleAlert size={16} className="text-red-text" aria-hidden />
            ) : (
              <FileIcon size={16} aria-hidden />
            )}
          </span>
          <span className="truncate font-medium" title={problem}>
            {name}
          </span>
          <span className={classes('tnum shrink-0 text-xs', problem ? 'text-red-text' : 'text-subtle-foreground')}>
            {problem ? t('files.failed', 'Not attached') : writeBytes(size, i18n.language)}
          </span>
          {problem && (
            <IconButton
              icon={RotateCw}
              size="xs"
              label={t('files.retry', 'Attach {{name}} again', { name })}
              onClick={() => onRetry(id)}
            />
          )}
          <IconButton
            icon={X}
            size="xs"
            label={t('files.remove', 'Remove {{name}}', { name })}
            onClick={() => onRemove(id)}
          />
        </li>
      ))}
    </ul>
  )
}

/** Choose files or pictures; phones offer their camera for the latter. */
export function AttachButtons({ onAdd }: { onAdd: (files: File[]) => void }) {
  const { t } = useTranslation('writing')
  const anyFile = useRef<HTMLInputElement>(null)
  const picture = useRef<HTMLInputElement>(null)
  const field = {
    type: 'file',
    multiple: true,
    hidden: true,
    onChange: (event: React.ChangeEvent<HTMLInputElement>) => {
      takeShown([...(event.target.files ?? [])], event.target.accept, onAdd)
      event.target.value = ''
    },
  }
  return (
    <>
      <input {...field} ref={anyFile} aria-label={t('files.attach', 'Attach files')} />
      <input {...field} ref={picture} accept="image/*" aria-label={t('files.picture', 'Attach images')} />
      <IconButton
        size="sm"
        icon={Paperclip}
        label={t('files.attach', 'Attach files')}
        onClick={() => anyFile.current?.click()}
      />
      <IconButton
        size="sm"
        icon={Image}
        label={t('files.picture', 'Attach images')}
        onClick={() => picture.current?.click()}
      />
    </>
  )
}
