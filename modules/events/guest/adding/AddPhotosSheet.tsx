import { Camera, Image, type LucideIcon, ScanFace, Video } from 'lucide-react'
import type { EventBoard } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFiles, takePhoto } from '~/shared/files/chooseFile'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Sheet } from '~/shared/ui/Sheet'
import { useIsKnown } from './useIsKnown'
import { WhoAdds } from './WhoAdds'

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
  const { features, settings } = board
  const isKnown = useIsKnown(board)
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
        <WhoAdds access={access} board={board} />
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
