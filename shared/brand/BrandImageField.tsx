import { useMutation } from '@tanstack/react-query'
import { Upload, X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { takeShown } from '~/shared/ui/takeShown'
import { refuseBrandImage, uploadBrandImage, type BrandImage } from './brandImages'

type Props = {
  label: string
  slot: BrandImage
  value: string
  onChange: (url: string) => void
  isOnDark?: boolean
}

/** One picture of the brand, on the ground that it is made for. */
export function BrandImageField({ label, slot, value, onChange, isOnDark }: Props) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const field = useRef<HTMLInputElement>(null)
  const upload = useMutation({
    mutationFn: (file: File) => uploadBrandImage(workspaceId, slot, file),
    meta: { tellsFailure: true },
    onSuccess: onChange,
    onError: (error) =>
      showToast({ kind: 'error', title: reasonOf(error) || t('brand.uploadFailed', 'Upload failed') }),
  })
  const take = (files: FileList | null) =>
    takeShown([...(files ?? [])].slice(0, 1), 'image/*', ([file]) => {
      if (!file) return
      const refusal = refuseBrandImage(file)
      if (refusal) showToast({ kind: 'error', title: refusal, duration: 8000 })
      else upload.mutate(file)
    })
  return (
    <div className="grid min-w-0 gap-1.5">
      <span className="text-sm font-medium">{label}</span>
      <div className="relative">
        <button
          type="button"
          aria-label={t('brand.choose', 'Choose an image: {{label}}', { label })}
          disabled={upload.isPending}
          onClick={() => field.current?.click()}
          onDragOver={(event) => event.preventDefault()}
          onDrop={(event) => {
            event.preventDefault()
            take(event.dataTransfer.files)
          }}
          className={classes(
            'flex h-24 w-full items-center justify-center rounded-lg border border-input/70 p-4 text-sm',
            isOnDark ? 'on-ink bg-frame' : 'bg-[white]',
            upload.isPending && 'animate-skeleton',
          )}
        >
          {value ? (
            <img src={value} alt="" className="max-h-full max-w-full object-contain" />
          ) : (
            <Upload size={18} aria-hidden className={isOnDark ? 'text-muted-foreground' : 'text-[gray]'} />
          )}
        </button>
        {value && (
          <span className={classes('absolute end-1 top-1', isOnDark && 'on-ink')}>
            <IconButton
              icon={X}
              size="xs"
              label={t('brand.remove', 'Remove: {{label}}', { label })}
              onClick={() => onChange('')}
            />
          </span>
        )}
      </div>
      <input
        ref={field}
        type="file"
        accept="image/*"
        hidden
        onChange={(event) => {
          take(event.target.files)
          event.target.value = ''
        }}
      />
    </div>
  )
}
