import { useMutation } from '@tanstack/react-query'
import { Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Profile } from '~/packages/core/people/profilesData'
import { useOmnarProfileUpdate } from '~/packages/core/people/useOmnarProfileUpdate'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { nextPart } from '~/packages/core/boot/promptPart'
import { showToast } from '~/shared/ui/showToast'
import type { PhotoCrop } from './photoCrop'
import { takeShown } from '~/shared/ui/takeShown'
import { mostPhotoBytes, removePhotos, uploadAvatar } from './savePhoto'

const CropDialog = nextPart(() => import('./CropDialog').then((file) => file.CropDialog))

/** The person's photo. A new one is cropped first. */
export function PhotoField({ profile, isAsked }: { profile: Profile; isAsked: boolean }) {
  const { t } = useTranslation('ui-settings')
  const update = useOmnarProfileUpdate()
  const field = useRef<HTMLInputElement>(null)
  const [chosen, setChosen] = useState<File>()
  const change = useMutation({
    mutationFn: async (photo: { file: File; crop: PhotoCrop } | null) => {
      const { user_id } = profile
      await update.mutateAsync({ avatar_url: photo && (await uploadAvatar(user_id, photo.file, photo.crop)) })
      // Mails that were sent go on showing the former one.
      if (!photo) await removePhotos(user_id)
    },
    meta: {
      failureTitle: chosen
        ? t('profile.uploadFailed', 'Failed to upload picture')
        : t('profile.photoFailed', 'The photo could not be changed'),
    },
    onSuccess: (_, photo) => {
      setChosen(undefined)
      if (photo) showToast({ title: t('profile.photoUpdated', 'Profile picture updated!') })
    },
  })
  const choose = (photo: File) => {
    const refused = !photo.type.startsWith('image/')
      ? t('profile.chooseImageFile', 'Please select an image file')
      : photo.size > mostPhotoBytes
        ? t('profile.largePhoto', 'Image must be less than 10MB')
        : undefined
    if (refused) showToast({ kind: 'error', title: refused })
    else setChosen(photo)
  }

  return (
    <div className="flex flex-wrap items-center gap-4 sm:col-span-2">
      <Avatar name={profile.display_name ?? ''} url={profile.avatar_url} size={80} />
      <Button
        icon={Upload}
        // After a click the focus on a button cannot be seen.
        variant={isAsked && !profile.avatar_url ? 'primary' : undefined}
        loading={change.isPending}
        autoFocus={isAsked}
        onClick={() => field.current?.click()}
      >
        {t('profile.photo', 'Choose a photo')}
      </Button>
      {profile.avatar_url && (
        <Button variant="ghost" disabled={change.isPending} onClick={() => change.mutate(null)}>
          {t('profile.removePhoto', 'Remove')}
        </Button>
      )}
      <input
        ref={field}
        type="file"
        accept="image/*"
        hidden
        onChange={(event) => {
          takeShown([...(event.target.files ?? [])], 'image/*', ([photo]) => photo && choose(photo))
          event.target.value = ''
        }}
      />
      {chosen && (
        <CropDialog
          photo={chosen}
          isSaving={change.isPending}
          onClose={() => setChosen(undefined)}
          onDone={(crop) => change.mutate({ file: chosen, crop })}
        />
      )}
    </div>
  )
}
