import { Camera, X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { readPhoto } from './readPhoto'

type Props = { photo: string | undefined; onChange: (photo: string | undefined) => void }

/** Takes a photo with the phone, or one that is there already. */
export function PhotoButton({ photo, onChange }: Props) {
  const { t } = useTranslation('safety')
  const input = useRef<HTMLInputElement>(null)
  const read = async (file: File | undefined) => {
    if (!file) return
    try {
      onChange(await readPhoto(file))
    } catch {
      showToast({ kind: 'error', title: t('photoFailed', 'This photo could not be read') })
    }
  }
  return (
    <>
      <input
        ref={input}
        type="file"
        accept="image/*"
        capture="environment"
        aria-label={t('photo', 'Photo')}
        className="sr-only"
        tabIndex={-1}
        onChange={({ currentTarget }) => {
          void read(currentTarget.files?.[0])
          currentTarget.value = ''
        }}
      />
      {photo ? (
        <span className="relative inline-block">
          <img src={photo} alt={t('photo', 'Photo')} className="h-24 rounded-md" />
          <span className="absolute end-1 top-1 rounded-md bg-card">
            <IconButton
              icon={X}
              size="sm"
              label={t('removePhoto', 'Remove photo')}
              onClick={() => onChange(undefined)}
            />
          </span>
        </span>
      ) : (
        <Button icon={Camera} onClick={() => input.current?.click()}>
          {t('addPhoto', 'Add photo')}
        </Button>
      )}
    </>
  )
}
