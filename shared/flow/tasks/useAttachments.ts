import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFile } from '~/shared/files/chooseFile'
import { hubAssetLimit, uploadHubAsset } from '~/shared/flow/tasks/uploadHubAsset'

export type Attachment = { name: string; storageKey: string; mimeType: string; size: number }

/** Files that go along with a comment or a request. They are stored as soon as they are chosen. */
export function useAttachments(place: string, before: Attachment[] = []) {
  const { t, i18n } = useTranslation('work')
  const [files, setFiles] = useState(before)
  const [problem, setProblem] = useState<string>()
  const upload = useMutation({
    mutationFn: (file: File) => uploadHubAsset(file, place),
    onMutate: () => setProblem(undefined),
    onSuccess: (stored, { name }) => {
      if (stored) return setFiles((held) => [...held, { name, ...stored }])
      const megabytes = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'megabyte' })
      const limit = megabytes.format(hubAssetLimit / 1024 ** 2)
      setProblem(t('tooLarge', '“{{name}}” is too large. Files can be up to {{limit}}', { name, limit }))
    },
    meta: { failureTitle: t('notUploaded', 'The file could not be uploaded') },
  })
  return {
    files,
    problem,
    isUploading: upload.isPending,
    attach: () => chooseFile('', upload.mutate),
    remove: (gone: Attachment) => setFiles(files.filter((file) => file !== gone)),
    clear: () => setFiles([]),
  }
}
