/*
 * Starts an envelope from a PDF or Word file. A copy is fetched and kept in the browser as a
 * pending import, and only then does the page for envelopes open.
 */
import { useMutation } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { storeImportFile } from '~/packages/core/files/pendingImport'
import { fetchFile } from './downloads'
import type { LibraryFile } from './libraryFile'

/**
 * The ending in lower case and without its dot, so 'Contract.PDF' gives 'pdf'. Other names give
 * undefined.
 */
const kindOf = ({ name }: LibraryFile) => /\.(pdf|docx)$/i.exec(name)?.[1]?.toLowerCase()

/** Files that become an envelope. */
export const canBeSigned = (file: LibraryFile): boolean => !file.web_edit_url && kindOf(file) !== undefined

/** Begins an envelope with a copy of a file. */
export function useSignFile() {
  const { t } = useTranslation('files')
  const navigate = useNavigate()
  return useMutation({
    mutationFn: async (file: LibraryFile) => {
      const content = await fetchFile(file)
      const isKept = await storeImportFile(new File([content], file.name, { type: content.type }), kindOf(file) ?? '')
      // Throwing stops the navigation, so the envelope page is not opened without its file, and
      // makes the mutation fail.
      if (!isKept) throw new Error('This browser has no room for the file')
      await navigate('/ops/autosign/envelopes?new&file=1')
    },
    meta: { failureTitle: t('notToSign', 'The file could not be sent for signature') },
  })
}
