import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { pageAddress } from './pages'
import { useKnowledgePages } from './useKnowledgePages'

/** Makes a page in a folder, or in none, and opens it for writing. */
export function useNewPage(folderId: string | null | undefined) {
  const { t } = useTranslation('kb')
  const navigate = useNavigate()
  const { createPage } = useKnowledgePages()
  return useMutation({
    mutationFn: () => createPage({ folderId }),
    onSuccess: (page) => navigate(pageAddress(page.id), { state: { isNew: true } }),
    meta: { failureTitle: t('wiki.notCreated', 'The page could not be created') },
  })
}
