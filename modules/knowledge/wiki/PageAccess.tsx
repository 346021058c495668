/*
 * Describes a wiki page in the shape of a document, so that the access dialog made for documents
 * can decide who opens it. Closing it marks the page lists as stale and then tells the caller.
 */
import { useQueryClient } from '@tanstack/react-query'
import { Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { limitedAbove, pageAddress, type WikiPage } from './pages'
import { pageLists } from './pagesData'
import { usePageFolders } from './usePageFolders'

const DocumentAccessDialog = lazyPart(() =>
  import('~/modules/knowledge/documents/access/DocumentAccessDialog').then((file) => file.DocumentAccessDialog),
)

/** Who can open a page: the same question as for all that the company knows. */
export function PageAccess({ page, onClose }: { page: WikiPage; onClose: () => void }) {
  const { id, title, is_restricted } = page
  const queryClient = useQueryClient()
  const { folders } = usePageFolders()
  // Only a plain true counts as restricted; null or a missing value becomes false.
  const document = {
    id,
    entity_id: id,
    entity_type: 'knowledge_page',
    name: title ?? '',
    metadata: { is_restricted: is_restricted === true },
  }
  const close = () => {
    // Runs on each close, changed or not, and onClose does not wait for the refetch.
    for (const list of pageLists) void queryClient.invalidateQueries({ queryKey: [list] })
    onClose()
  }
  return (
    <Suspense fallback={null}>
      <DocumentAccessDialog
        document={document}
        limitedBy={limitedAbove(folders, page.folder_id)?.name}
        address={pageAddress(id)}
        onClose={close}
      />
    </Suspense>
  )
}
