import { useQueryClient } from '@tanstack/react-query'
import { Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { pageAddress, type WikiPage } from './pages'
import { pageLists } from './pagesData'

const DocumentAccessDialog = lazyPart(() =>
  import('~/modules/knowledge/documents/access/DocumentAccessDialog').then((file) => file.DocumentAccessDialog),
)

/** Who can open a page: the same question as for all that the company knows. */
export function PageAccess({ page: { id, title, is_restricted }, onClose }: { page: WikiPage; onClose: () => void }) {
  const queryClient = useQueryClient()
  const document = {
    id,
    entity_id: id,
    entity_type: 'knowledge_page',
    name: title ?? '',
    metadata: { is_restricted: is_restricted === true },
  }
  const close = () => {
    for (const list of pageLists) void queryClient.invalidateQueries({ queryKey: [list] })
    onClose()
  }
  return (
    <Suspense fallback={null}>
      <DocumentAccessDialog document={document} address={pageAddress(id)} onClose={close} />
    </Suspense>
  )
}
