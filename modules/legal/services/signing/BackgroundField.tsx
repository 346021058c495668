import { useMutation, useQuery } from '@tanstack/react-query'
import { ImageUp } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { takeShown } from '~/shared/ui/takeShown'
import { resolveAgreementFileUrl } from './resolveAgreementFileUrl'

const bucket = 'agreement-files'

/** Stores a picture for the ground of a signing page, and answers its key: addresses end, and are made anew for each visitor. */
async function uploadBackground(place: string, file: File): Promise<string> {
  if (!file.type.startsWith('image/')) throw new Error(`Unsupported file type: ${file.type || '(unknown)'}`)
  const extension = /\.([a-z\d]+)$/i.exec(file.name)?.[1]?.toLowerCase() ?? 'png'
  const path = `${place}${Date.now()}.${extension}`
  const { error } = await backendClient.storage
    .from(bucket)
    .upload(path, file, { contentType: file.type, upsert: true })
  if (error) throw error
  return path
}

export const backgroundQuery = (path: string | null) => ({
  queryKey: ['signing-background', path],
  queryFn: () => resolveAgreementFileUrl({ file_path: path }),
  enabled: path !== null,
  staleTime: 3_600_000,
})

type Props = {
  /** Where such pictures begin, up to the time in their name. */
  place: string
  value: string | null
  onChange: (path: string | null) => void
  /** What is told once a picture is there. */
  uploaded: string
}

/** The picture behind a signing page. */
export function BackgroundField({ place, value, onChange, uploaded }: Props) {
  const { t } = useTranslation('esignature')
  const picker = useRef<HTMLInputElement>(null)
  const { data: address } = useQuery(backgroundQuery(value))
  const upload = useMutation({
    mutationFn: (file: File) => uploadBackground(place, file),
    onSuccess: (path) => {
      onChange(path)
      showToast({ title: uploaded })
    },
    onError: (error) => {
      console.error('Upload error:', error)
      showToast({ kind: 'error', title: t('i18n.failedToUploadImage', 'Failed to upload image') })
    },
    meta: { tellsFailure: true },
  })
  return (
    <div className="grid gap-1.5">
      <span className="text-sm font-medium">{t('backgroundPicture', 'Background image')}</span>
      {value && (
        <img
          src={address ?? undefined}
          alt={t('backgroundPicture', 'Background image')}
          className="h-24 w-full rounded-md border object-cover"
        />
      )}
      <div className="flex gap-2">
        <Button icon={ImageUp} loading={upload.isPending} onClick={() => picker.current?.click()}>
          {value ? t('otherPicture', 'Change') : t('uploadPicture', 'Upload image')}
        </Button>
        {value && (
          <Button variant="ghost" onClick={() => onChange(null)}>
            {t('common:remove', 'Remove')}
          </Button>
        )}
      </div>
      <input
        ref={picker}
        type="file"
        accept="image/*"
        hidden
        aria-label={t('backgroundPicture', 'Background image')}
        onChange={(event) => {
          takeShown([...(event.target.files ?? [])], 'image/*', ([file]) => file && upload.mutate(file))
          // The same file can be chosen again.
          event.target.value = ''
        }}
      />
    </div>
  )
}
