import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { addDialogAttachments, attachmentRules, type AttachmentProblem } from './attachments'

/** Files that are to go along. Those that cannot are named, and the others stay. */
export function useAttachments() {
  const { t } = useTranslation('support')
  const [files, setFiles] = useState<File[]>([])
  const wordsOf = (problem: AttachmentProblem) => {
    if (!('filename' in problem)) {
      return problem.key === 'tooManyFiles'
        ? t('ticketDialog.tooManyFiles', 'You can attach up to {{max}} files.', { max: attachmentRules.most })
        : t('ticketDialog.totalTooLarge', 'Attachments cannot exceed 30 MB combined.')
    }
    const { filename } = problem
    return problem.key === 'fileTooLarge'
      ? t('ticketDialog.fileTooLarge', '“{{filename}}” exceeds the 10 MB file limit.', { filename })
      : t('ticketDialog.unsupportedFile', '“{{filename}}” is not a supported file type.', { filename })
  }
  return {
    files,
    attach: (chosen: File[]) => {
      const { added, problems } = addDialogAttachments(files, chosen)
      setFiles((now) => [...now, ...added])
      for (const problem of problems) showToast({ kind: 'error', title: wordsOf(problem) })
    },
    detach: (place: number) => setFiles((now) => now.filter((_, index) => index !== place)),
    clear: () => setFiles([]),
  }
}
