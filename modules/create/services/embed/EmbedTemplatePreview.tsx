import { useQuery } from '@tanstack/react-query'
import { FileX2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmbedNotice } from './EmbedNotice'
import { withMediaAddresses } from '~/shared/drawing/media/withMediaAddresses'
import { openDrawings } from '~/shared/drawing/stored/openDrawings'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { PagesBelowEachOther } from '~/shared/drawing/templates/gallery/TemplatePages'
import { fetchPublicTemplate } from '~/shared/drawing/templates/publicTemplates'

/** One published template alone, for pages of others that show it within their own. It asks for no account. */
export function EmbedTemplatePreview() {
  const { t } = useTranslation('templates')
  const search = new URLSearchParams(location.search)
  const id = search.get('template') ?? search.get('id') ?? ''
  const template = useQuery({
    queryKey: ['public-template', id],
    queryFn: async () => {
      const found = await fetchPublicTemplate(id)
      if (!found) return null
      const { name, pages, addresses } = found
      const row = { id, name, workspace_id: '', updated_at: '' }
      const opened = await openDrawings(pagesOf({ ...row, content: { pages } }), {})
      return { name, pages: withMediaAddresses(opened, addresses) }
    },
  })
  usePageTitle(template.data?.name ?? '')
  if (template.isError) {
    return (
      <EmbedNotice>
        <ErrorState
          title={t('notShown', 'This template could not be loaded')}
          onRetry={() => void template.refetch()}
        />
      </EmbedNotice>
    )
  }
  if (template.data === null) {
    return (
      <EmbedNotice>
        <EmptyState icon={FileX2} title={t('projects:noTemplate', 'This template does not exist')} />
      </EmbedNotice>
    )
  }
  return (
    <main aria-busy={template.isPending} className="min-h-dvh bg-stage p-6">
      <div className="mx-auto max-w-form">{template.data && <PagesBelowEachOther pages={template.data.pages} />}</div>
    </main>
  )
}
