import { useMutation } from '@tanstack/react-query'
import { FolderOpen, ImagePlus } from 'lucide-react'
import { useState } from 'react'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFile, chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import type { PostImage } from './pictureDraft'
import { takePicture } from './storePictures'

type Taken = Pick<PostImage, 'id' | 'url'>

/** Makes chosen files ready for a post, in their order, as far as there is room for them. */
export function useChosenPictures(room: number, onTaken: (pictures: Taken[]) => void) {
  const { t } = useTranslation('glinto')
  return useMutation({
    mutationFn: async (files: File[]) => {
      const taken: Taken[] = []
      for (const file of files.filter(({ type }) => type.startsWith('image/')).slice(0, room)) {
        // oxlint-disable-next-line no-await-in-loop -- photos of a phone are large, and one at a time is enough for it
        taken.push({ id: crypto.randomUUID(), url: await takePicture(file) })
      }
      return taken
    },
    meta: { failureTitle: t('pictures.notTaken', 'The images could not be read') },
    onSuccess: onTaken,
  })
}

type Props = {
  isSeveral: boolean
  isPrimary?: boolean
  loading: boolean
  disabled?: boolean
  onFiles: (files: File[]) => void
}

/** Pictures of this device, or from Files. */
export function PictureSources({ isSeveral, isPrimary = false, loading, disabled, onFiles }: Props) {
  const { t } = useTranslation('glinto')
  const [isChoosing, setChoosing] = useState(false)
  const ask = () => (isSeveral ? chooseFiles('image/*', onFiles) : chooseFile('image/*', (file) => onFiles([file])))
  return (
    <div className="flex flex-wrap justify-center gap-2">
      <Button
        variant={isPrimary ? 'primary' : 'secondary'}
        icon={ImagePlus}
        loading={loading}
        disabled={disabled}
        onClick={ask}
      >
        {isSeveral ? t('pictures.add', 'Add images') : t('pictures.choose', 'Choose an image')}
      </Button>
      <Button icon={FolderOpen} disabled={disabled || loading} onClick={() => setChoosing(true)}>
        {t('pictures.fromFiles', 'From Files')}
      </Button>
      {isChoosing && (
        <Dialog title={t('pictures.fromFiles', 'From Files')} onClose={() => setChoosing(false)}>
          <LibraryPictures
            isPublic
            onChoose={(picture) => {
              setChoosing(false)
              onFiles([picture])
            }}
          />
        </Dialog>
      )}
    </div>
  )
}
