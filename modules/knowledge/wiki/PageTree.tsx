/*
 * Draws the side navigation of the wiki: one tree that mixes folders and pages, an entry for pages
 * to sign, and the trash while something is in it. Folders and pages are flattened into rows that
 * point to their parent by id, and FolderLinks draws them. A drop on a row is read back from the
 * dragged link, checked against the same rows and then saved as a new parent or folder. The button
 * for a new page puts it where the reader stands now.
 */
import { useQuery } from '@tanstack/react-query'
import { FileSignature, Folder, Lock, Plus, Trash2 } from 'lucide-react'
import { signingAddress } from '~/modules/knowledge/services/signingAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation, useSearchParams } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FolderLinks } from '~/shared/nav/FolderLinks'
import { showFailure } from '~/shared/notices/showFailure'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { idsAbove } from '~/shared/ui/treeRows'
import { MentionIcon } from './editing/MentionIcon'
import { deletedPages, folderAddress, ownIcon, pageAddress } from './pages'
import { pagesQuery } from './pagesData'
import { useKnowledgePages } from './useKnowledgePages'
import { useNewPage } from './useNewPage'
import { usePageFolders } from './usePageFolders'

/** What is dragged from the tree is a link, as everywhere in the browser. */
const droppedId = (transfer: DataTransfer) =>
  /(?:\?folder=|\/knowledge\/)([\da-f-]{36})/.exec(transfer.getData('text/uri-list'))?.[1]

/** Folders and pages below the entry "Wiki". They can be dropped on folders, and pages on other pages, too. */
export function PageTree() {
  const { t } = useTranslation('kb')
  const { data: pages = [] } = useQuery(pagesQuery(useWorkspaceId()))
  const { folders, deleted, updateFolder } = usePageFolders()
  const { updatePage } = useKnowledgePages()
  const { pathname } = useLocation()
  const [search] = useSearchParams()
  const canEdit = useModuleAccess().canAccess('knowledge', 'contribute')
  // False and null are handed back as they are, and React draws nothing for them.
  const lock = (isOn: boolean | null) =>
    isOn && (
      <Lock size={14} className="shrink-0 text-subtle-foreground" aria-label={t('limited', 'For certain people')} />
    )
  const isFolder = (id: string) => folders.some((folder) => folder.id === id)
  const known = new Set(pages.map(({ id }) => id))
  const openId = /^\/knowledge\/([^/]+)/.exec(pathname)?.[1]
  // An open page counts as standing in its own folder; until the pages are loaded that is
  // undefined. Without an open page the folder comes from the address.
  const openFolder = openId ? pages.find(({ id }) => id === openId)?.folder_id : search.get('folder')
  // An id from the address that is not among the loaded folders becomes null, so no page is
  // created in a folder that is not there.
  const create = useNewPage(isFolder(openFolder ?? '') ? openFolder : null)
  // A page hangs below its parent page only if that one is in the list; otherwise it falls back to
  // its folder, or it would point to a row that is missing. The count goes by folder_id alone, so
  // pages in deeper folders are not in it.
  const rows = [
    ...folders.map(({ id, name, parent_id, is_restricted }) => ({
      id,
      label: name,
      parentId: parent_id,
      href: folderAddress(id),
      mark: <Folder size={16} className="shrink-0 text-subtle-foreground" aria-hidden />,
      end: lock(is_restricted),
      count: pages.filter(({ folder_id }) => folder_id === id).length,
    })),
    ...pages.map((page) => ({
      id: page.id,
      label: page.title || t('wiki.untitled', 'Untitled'),
      parentId: page.parent_id !== null && known.has(page.parent_id) ? page.parent_id : page.folder_id,
      href: pageAddress(page.id),
      mark: <MentionIcon type="page" icon={ownIcon(page)} />,
      end: (
        <>
          {page.status === 'draft' && (
            <span className="text-xs text-subtle-foreground">{t('wiki.draft', 'Draft')}</span>
          )}
          {lock(page.is_restricted)}
        </>
      ),
    })),
  ]
  return (
    <>
      {canEdit && (
        <span className="absolute end-1 top-1 pointer-coarse:top-2.5">
          <IconButton
            size="xs"
            icon={Plus}
            label={t('wiki.addPage', 'Add page')}
            loading={create.isPending}
            onClick={() => create.mutate()}
          />
        </span>
      )}
      <FolderLinks
        label={t('wiki.pages', 'Pages')}
        open={openId ?? search.get('folder') ?? undefined}
        folders={rows}
        takes={(transfer) => canEdit && transfer.types.includes('text/uri-list') && !transfer.types.includes('Files')}
        onDrop={(id, transfer) => {
          // The link can be read only now: during the drag the browser tells the types but not the
          // data, which is why takes looks at types alone. A link without a 36-character id after
          // ?folder= or /knowledge/ gives undefined, and the drop is ignored.
          const moved = droppedId(transfer)
          if (!moved || moved === id) return
          // Keeps the tree free of circles. If folder A holds B and A is dropped on B, the ids
          // above B include A, so the move is refused.
          if (idsAbove(rows, id).includes(moved)) {
            showToast({ kind: 'error', title: t('wiki.intoItself', 'Nothing can be moved into itself') })
            return
          }
          if (isFolder(moved)) {
            // A folder cannot lie below a page, so one dropped on a page goes into the folder of
            // that page, or to the top if it has none.
            const parent = isFolder(id) ? id : pages.find((page) => page.id === id)?.folder_id
            updateFolder(moved, { parent_id: parent ?? null }).catch((error: unknown) =>
              showFailure(error, t('wiki.folderNotMoved', 'The folder could not be moved')),
            )
            return
          }
          // Moving into a folder must clear parent_id too: the rows prefer the parent page to the
          // folder, so the page would otherwise stay under its old parent.
          const place = isFolder(id) ? { folder_id: id, parent_id: null } : { parent_id: id }
          updatePage(moved, place).catch((error: unknown) =>
            showFailure(error, t('wiki.notMoved', 'The page could not be moved')),
          )
        }}
      />
      {canEdit && (
        <FolderLinks
          label={t('nav:pagesToSign', 'Pages to sign')}
          open={pathname.startsWith(signingAddress) ? 'signing' : undefined}
          folders={[
            {
              id: 'signing',
              label: t('nav:pagesToSign', 'Pages to sign'),
              parentId: null,
              href: signingAddress,
              mark: <FileSignature size={16} className="shrink-0 text-subtle-foreground" aria-hidden />,
            },
          ]}
        />
      )}
      {deleted.length > 0 && (
        // Not in the tree, where pages could be dropped on it.
        <FolderLinks
          label={t('nav:trash', 'Trash')}
          open={search.get('folder') ?? undefined}
          folders={[
            {
              id: 'deleted',
              label: t('nav:trash', 'Trash'),
              parentId: null,
              href: deletedPages,
              mark: <Trash2 size={16} className="shrink-0 text-subtle-foreground" aria-hidden />,
              count: deleted.length,
            },
          ]}
        />
      )}
    </>
  )
}
