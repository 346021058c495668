import { Archive, CopyPlus, FilePlus2, FileSignature, FolderInput, Send, Smile, Trash2, UserPlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { signingAddress } from '~/modules/knowledge/services/signingAddress'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { showFailure } from '~/shared/notices/showFailure'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { pageAddress, type WikiPage } from './pages'
import { useKnowledgePages } from './useKnowledgePages'
import { usePageFolders } from './usePageFolders'

type Ways = {
  onShare: (page: WikiPage) => void
  onIcon: (page: WikiPage) => void
  onDeleted?: (page: WikiPage) => void
}

/** What can be done with a page, from wherever it is listed. */
export function usePageMenu({ onShare, onIcon, onDeleted }: Ways) {
  const { t } = useTranslation('kb')
  const navigate = useNavigate()
  const { createPage, updatePage, duplicatePage, deletePage, canManage } = useKnowledgePages()
  const { folders } = usePageFolders()
  const canEdit = useModuleAccess().canAccess('knowledge', 'contribute')
  const open = async (page: Promise<{ id: string }>) =>
    navigate(pageAddress((await page).id), { state: { isNew: true } })
  const failed = (title: string) => (error: unknown) => showFailure(error, title)
  return (page: WikiPage): MenuEntry[] => {
    const change = (updates: Parameters<typeof updatePage>[1]) =>
      void updatePage(page.id, updates).catch(failed(t('wiki.notChanged', 'The page could not be changed')))
    const isPublished = page.status === 'published' || page.status === null
    return canEdit
      ? [
          !isPublished && {
            label: t('wiki.publish', 'Publish'),
            icon: Send,
            onSelect: () => change({ status: 'published' }),
          },
          {
            label: t('access.menu', 'Who can open it'),
            icon: UserPlus,
            onSelect: () => onShare(page),
          },
          { label: t('wiki.icon', 'Icon'), icon: Smile, onSelect: () => onIcon(page) },
          'line',
          {
            label: t('wiki.newBelow', 'New page below this'),
            icon: FilePlus2,
            onSelect: () =>
              void open(createPage({ parentId: page.id })).catch(
                failed(t('wiki.notCreated', 'The page could not be created')),
              ),
          },
          {
            label: t('wiki.duplicate', 'Duplicate'),
            icon: CopyPlus,
            onSelect: () =>
              void open(duplicatePage(page.id, page.title ?? '')).catch(
                failed(t('wiki.notDuplicated', 'The page could not be duplicated')),
              ),
          },
          {
            label: t('wiki.moveTo', 'Move to'),
            icon: FolderInput,
            entries: [
              {
                label: t('wiki.noFolder', 'No folder'),
                checked: page.folder_id === null,
                onSelect: () => change({ folder_id: null, parent_id: null }),
              },
              ...folders.map(({ id, name }) => ({
                label: name,
                checked: page.folder_id === id,
                onSelect: () => change({ folder_id: id, parent_id: null }),
              })),
            ],
          },
          {
            label: t('wiki.makeSignable', 'Make signable'),
            icon: FileSignature,
            href: `${signingAddress}?new=${page.id}`,
          },
          isPublished && {
            label: t('wiki.archive', 'Archive'),
            icon: Archive,
            onSelect: () => change({ status: 'archived' }),
          },
          'line',
          canManage && {
            label: t('common:delete', 'Delete'),
            icon: Trash2,
            danger: true,
            onSelect: () =>
              void deletePage(page)
                .then((isGone) => isGone && onDeleted?.(page))
                .catch(failed(t('wiki.notDeleted', 'The page could not be deleted'))),
          },
        ]
      : []
  }
}
