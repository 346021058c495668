import { Camera, Image, type LucideIcon, ScanFace, Video } from 'lucide-react'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { rememberGuest, useGuest } from '~/modules/events/services/guest'
import { type EventBoard, hasGoal } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFiles, takePhoto } from '~/shared/files/chooseFile'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Sheet } from '~/shared/ui/Sheet'
import { TextField } from '~/shared/ui/TextField'
import { addEntry } from '~/modules/events/guest/openedEvent'

type Props = {
  access: LinkAccess
  board: EventBoard
  onFiles: (files: File[]) => void
  onCamera: (kind: 'booth' | 'clip') => void
  onClose: () => void
}

/** Where photos come from. Who adds them is asked once, before the first one. */
export function AddPhotosSheet({ access, board, onFiles, onCamera, onClose }: Props) {
  const { t } = useTranslation('social')
  const { name, email } = useGuest()
  const { features, settings } = board
  const asksForAddress = hasGoal(settings, 'capture_guests')
  const isKnown = Boolean(name && (!asksForAddress || email))
  const takesClips = (settings.guest_upload ?? 'photos_and_clips') === 'photos_and_clips'
  const take = (files: File[]) => {
    onClose()
    onFiles(files)
  }
  const open = (kind: 'booth' | 'clip') => {
    onClose()
    onCamera(kind)
  }
  return (
    <Sheet side="bottom" title={t('addPhotos', 'Add photos')} onClose={onClose}>
      {isKnown ? (
        <div className="grid grid-cols-2 gap-2 p-4">
          <Source icon={Camera} label={t('takePhoto', 'Take a photo')} onClick={() => takePhoto(take)} />
          {takesClips && <Source icon={Video} label={t('recordClip', 'Record a clip')} onClick={() => open('clip')} />}
          {features.photo_booth && (
            <Source icon={ScanFace} label={t('photoBooth', 'Photo booth')} onClick={() => open('booth')} />
          )}
          <Source
            icon={Image}
            label={t('choosePhotos', 'Choose photos')}
            onClick={() => chooseFiles(takesClips ? 'image/*,video/*' : 'image/*', take)}
          />
        </div>
      ) : (
        <WhoAdds access={access} asksForAddress={asksForAddress} />
      )}
    </Sheet>
  )
}

const Source = ({ icon: Icon, label, onClick }: { icon: LucideIcon; label: string; onClick: () => void }) => (
  <button
    type="button"
    onClick={onClick}
    className="flex h-24 flex-col items-center justify-center gap-2 rounded-lg border bg-card text-base font-medium hover:bg-hover active:bg-pressed"
  >
    <Icon size={20} aria-hidden className="text-muted-foreground" />
    {label}
  </button>
)

function WhoAdds({ access, asksForAddress }: { access: LinkAccess; asksForAddress: boolean }) {
  const { t } = useTranslation('social')
  const guest = useGuest()
  const [id] = useState(() => crypto.randomUUID())
  const { values, field, check } = useForm({ name: guest.name, email: guest.email ?? '' }, ({ name, email }) => ({
    name: !name.trim() && t('nameMissing', 'Enter your name'),
    email: asksForAddress && !/^\S+@\S+\.\S+$/.test(email.trim()) && t('emailMissing', 'Enter your email address'),
  }))
  const tell = useMutation({
    mutationFn: async () => {
      const [name, email] = [values.name.trim(), values.email.trim()]
      if (asksForAddress) await addEntry(access, id, { kind: 'guest', name, email })
      rememberGuest(asksForAddress ? { name, email } : { name })
    },
    meta: { failureTitle: t('notTold', 'That could not be sent') },
  })
  return (
    <form
      noValidate
      action={() => {
        if (check()) tell.mutate()
      }}
      className="grid gap-4 p-4"
    >
      <TextField
        size="lg"
        label={t('yourName', 'Your name')}
        help={t('yourNameHelp', 'It stands beside what you add.')}
        maxLength={80}
        {...field('name')}
        autoComplete="name"
      />
      {asksForAddress && (
        <TextField
          size="lg"
          type="email"
          label={t('yourEmail', 'Your email address')}
          help={t('yourEmailHelp', 'The host alone sees it.')}
          {...field('email')}
          autoComplete="email"
        />
      )}
      <Button size="lg" type="submit" variant="primary" loading={tell.isPending}>
        {t('goOn', 'Go on')}
      </Button>
    </form>
  )
}
