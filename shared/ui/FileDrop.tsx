import { CircleAlert, File as FileIcon, RotateCw, Upload, X } from 'lucide-react'
import { useState, type DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { acceptFiles, withForeignPictures, writeBytes, type Refusal } from './acceptedFiles'
import { classes } from './classes'
import { FormField, type FieldWords } from './FormField'
import { IconButton } from './IconButton'
import { Progress } from './Progress'
import { takeShown } from './takeShown'

export type FileUpload = {
  id: string
  name: string
  /** From 0 to 1 while it is under way; absent once the file has arrived. */
  progress?: number
  problem?: string
  /** It is refused however often it is tried. */
  isRefused?: boolean
}

type Props = FieldWords & {
  onFiles: (files: File[]) => void
  /** As in a file field: "image/*,.csv" */
  accept?: string
  multiple?: boolean
  maxBytes?: number
  /** What is said of a file of another kind, in place of the usual words. */
  otherKind?: string
  uploads?: FileUpload[]
  /** The address of the picture that was chosen, where only one is asked for. */
  picture?: string
  onRetry?: (id: string) => void
  onRemove?: (id: string) => void
  disabled?: boolean
  /** On a page that begins with it. */
  isLarge?: boolean
}

/** Takes files that are dropped or chosen, and shows how far they are. */
export function FileDrop({
  onFiles,
  accept,
  multiple = false,
  maxBytes,
  otherKind,
  uploads = [],
  picture,
  onRetry,
  onRemove,
  disabled,
  isLarge = false,
  ...words
}: Props) {
  const { t, i18n } = useTranslation('common')
  const [isOver, setOver] = useState(false)
  const [refused, setRefused] = useState<Refusal[]>([])
  const take = (files: File[]) => {
    const sorted = acceptFiles(files, { accept, multiple, maxBytes })
    setRefused(sorted.refused)
    if (sorted.accepted.length > 0) takeShown(sorted.accepted, accept ?? '', onFiles)
  }
  const drag = (event: DragEvent, isNowOver: boolean) => {
    event.preventDefault()
    setOver(isNowOver)
  }
  const explain = ({ name, reason }: Refusal) =>
    ({
      kind: otherKind ?? t('fileKindRefused', '{{name}} is another kind of file', { name }),
      size: t('fileTooLarge', '{{name}} is larger than {{size}}', {
        name,
        size: writeBytes(maxBytes ?? 0, i18n.language),
      }),
      count: t('fileOneOnly', '{{name}} was skipped: only one file is allowed here', { name }),
    })[reason]

  // A problem takes the place of the help, which says what kind of file is wanted.
  const refusal = refused.length > 0 ? [...refused.map(explain), words.help].filter(Boolean).join('. ') : undefined

  return (
    <div className="grid gap-2">
      <FormField {...words} problem={words.problem ?? refusal}>
        {(control) => (
          <label
            className={classes(
              isLarge ? 'min-h-72' : 'min-h-24',
              'relative flex flex-col items-center justify-center gap-2 rounded-md border border-dashed px-4 py-5 text-center text-sm text-muted-foreground has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring',
              isOver ? 'border-primary bg-primary-soft text-primary-text' : 'border-input hover:bg-hover',
              words.problem && 'border-destructive',
              disabled && 'pointer-events-none opacity-50',
            )}
          >
            {picture ? (
              <img src={picture} alt="" className="max-h-16 max-w-full object-contain" />
            ) : (
              <Upload size={20} aria-hidden />
            )}
            <span>
              {picture
                ? t('dropAnother', 'Drop or choose another one')
                : multiple
                  ? t('dropFiles', 'Drop files here or choose them')
                  : t('dropFile', 'Drop a file here or choose one')}
            </span>
            <input
              {...control}
              type="file"
              onDragOver={(event) => drag(event, true)}
              onDragLeave={(event) => drag(event, false)}
              onDrop={(event) => {
                drag(event, false)
                take([...event.dataTransfer.files])
              }}
              accept={accept && withForeignPictures(accept)}
              multiple={multiple}
              disabled={disabled}
              onChange={(event) => {
                take([...(event.target.files ?? [])])
                event.target.value = ''
              }}
              className="absolute inset-0 opacity-0"
            />
          </label>
        )}
      </FormField>
      {uploads.length > 0 && (
        <ul>
          {uploads.map((upload) => (
            <UploadRow key={upload.id} {...{ upload, onRetry, onRemove }} />
          ))}
        </ul>
      )}
    </div>
  )
}

type UploadRowProps = Pick<Props, 'onRetry' | 'onRemove'> & { upload: FileUpload }

function UploadRow({ upload: { id, name, progress, problem, isRefused }, onRetry, onRemove }: UploadRowProps) {
  const { t } = useTranslation('common')
  const Icon = problem ? CircleAlert : FileIcon
  return (
    <li className="flex min-h-10 items-center gap-2.5 border-b text-sm last:border-0">
      <Icon
        size={16}
        className={classes('shrink-0', problem ? 'text-red-text' : 'text-subtle-foreground')}
        aria-hidden
      />
      <span className="min-w-0 flex-1 py-1">
        <span className="block truncate">{name}</span>
        {problem && (
          <span role="alert" className="block text-xs text-red-text">
            {problem}
          </span>
        )}
        {!problem && progress !== undefined && (
          <span className="my-1 block">
            <Progress label={name} value={progress} />
          </span>
        )}
      </span>
      {problem && !isRefused && onRetry && (
        <IconButton icon={RotateCw} size="sm" label={t('tryAgain', 'Try again')} onClick={() => onRetry(id)} />
      )}
      {onRemove && (
        <IconButton
          icon={X}
          size="sm"
          label={progress === undefined ? t('remove', 'Remove') : t('cancel', 'Cancel')}
          onClick={() => onRemove(id)}
        />
      )}
    </li>
  )
}
