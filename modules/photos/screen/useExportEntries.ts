import { useMutation } from '@tanstack/react-query'
import { Image } from 'lucide-react'
import type { PhotoForm } from '~/modules/photos/export/photoFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { usePhotoEditor } from './photoEditor'

/** The photo as it is on the stage, as a file. */
export function useExportEntries(name: string) {
  const { t } = useTranslation('photos')
  const { photo } = usePhotoEditor()
  const save = useMutation({
    mutationFn: async (form: PhotoForm) => {
      const { photoFile } = await import('~/modules/photos/export/photoFile')
      const file = await photoFile(photo.content.get(), form)
      await saveBlobToDevice(file, `${fileNameOf(name, 'photo')}.${form === 'jpeg' ? 'jpg' : 'png'}`)
    },
    meta: { failureTitle: t('notExported', 'The photo could not be saved as a file') },
  })
  return {
    isExporting: save.isPending,
    entries: [
      { label: t('projects:asPng', 'PNG'), icon: Image, onSelect: () => save.mutate('png') },
      { label: t('projects:asJpegForPaper', 'JPEG, 300 dpi'), icon: Image, onSelect: () => save.mutate('jpeg') },
    ],
  }
}
