import { useMutation } from '@tanstack/react-query'
import { Upload } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'
import type { Profile } from '~/packages/core/people/profilesData'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { savePhoto } from './profileChanges'
import { useProfileRefresh } from './useOwnProfile'

export function PhotoField({ profile }: { profile: Profile }) {
  const { t } = useTranslation('ui-settings')
  const refresh = useProfileRefresh()
  const field = useRef<HTMLInputElement>(null)
  const change = useMutation({
    mutationFn: (photo: File | null) => savePhoto(profile.user_id, photo, profile.avatar_url),
    meta: { failureTitle: t('profile.photoFailed', 'The photo could not be changed') },
    onSuccess: refresh,
  })
  return (
    <div className="flex items-center gap-4 sm:col-span-2">
      <Avatar name={profile.display_name ?? ''} url={profile.avatar_url} size={80} />
      <Button icon={Upload} loading={change.isPending} onClick={() => field.current?.click()}>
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
          const [photo] = event.target.files ?? []
          if (photo) change.mutate(photo)
          event.target.value = ''
        }}
      />
    </div>
  )
}
