import { useIsMutating, useMutation } from '@tanstack/react-query'
import { Camera, X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { SafetyPhoto } from './SafetyPhoto'
import { takeShown } from '~/shared/ui/takeShown'
import { forgetPhoto, storePhoto, type PhotoPlace } from './safetyPhotos'

type Props = {
  place: PhotoPlace
  /** Their paths. */
  photos: string[]
  onChange: (photos: string[]) => void
  most?: number
}

const storing = (id: string) => ['store-safety-photo', id]

/** Whether photos of a record are on their way. What is sent before they are there would lack them. */
export const useIsStoringPhotos = (id: string): boolean => useIsMutating({ mutationKey: storing(id) }) > 0

/** Takes photos with the phone, or some that are there already. Each is stored at once. */
export function PhotosField({ place, photos, onChange, most = 5 }: Props) {
  const { t } = useTranslation('safety')
  const input = useRef<HTMLInputElement>(null)
  const store = useMutation({
    mutationKey: storing(place.id),
    networkMode: 'always',
    mutationFn: (file: File) => storePhoto(file, place),
    onSuccess: (path) => onChange([...photos, path]),
    meta: { failureTitle: t('photoFailed', 'This photo could not be saved') },
  })
  return (
    <div className="flex flex-wrap items-end gap-3">
      <input
        ref={input}
        type="file"
        accept="image/*"
        capture="environment"
        aria-label={t('photo', 'Photo')}
        className="sr-only"
        tabIndex={-1}
        onChange={({ currentTarget }) => {
          takeShown([...(currentTarget.files ?? [])], 'image/*', ([file]) => file && store.mutate(file))
          currentTarget.value = ''
        }}
      />
      {photos.map((path) => (
        <span key={path} className="relative inline-block">
          <SafetyPhoto path={path} className="h-24" />
          <span className="absolute end-1 top-1 rounded-md bg-card">
            <IconButton
              icon={X}
              size="sm"
              label={t('removePhoto', 'Remove photo')}
              onClick={() => {
                void forgetPhoto(path)
                onChange(photos.filter((one) => one !== path))
              }}
            />
          </span>
        </span>
      ))}
      {photos.length < most && (
        <Button icon={Camera} loading={store.isPending} onClick={() => input.current?.click()}>
          {t('addPhoto', 'Add photo')}
        </Button>
      )}
    </div>
  )
}
