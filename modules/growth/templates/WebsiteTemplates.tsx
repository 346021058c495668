import { useQuery } from '@tanstack/react-query'
import { Globe } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { pictureSaid } from '~/packages/core/templates/readyTexts'
import { useReadyWords } from '~/packages/core/templates/useReadyWords'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { websiteTemplatesQuery } from './templatesHubData'

/** Designs for websites: the own ones, then those for everybody. */
export function WebsiteTemplates() {
  const { t } = useTranslation('proposals')
  const workspaceId = useWorkspaceId()
  const sayReady = useReadyWords()
  const templates = useQuery(websiteTemplatesQuery(workspaceId))
  return (
    <QueryView
      query={templates}
      size="panel"
      errorTitle={t('templatesFailed', 'The templates could not be loaded')}
      empty={
        <EmptyState
          icon={Globe}
          title={t('noWebsites', 'No website templates yet')}
          text={t('noWebsitesText', 'Designs that your team saves for websites show here')}
        />
      }
    >
      {(rows) => (
        <ul className="grid gap-5 sm:grid-cols-2 lg:grid-cols-3">
          {rows.map(({ id, slug, name, description, category, thumbnail_url, workspace_id }) => {
            const say = workspace_id === workspaceId ? String : sayReady
            return (
              <li key={id} className="relative overflow-hidden rounded-lg border bg-card hover:border-input">
                <div className="flex aspect-video items-center justify-center bg-muted">
                  {thumbnail_url ? (
                    <img
                      src={pictureSaid(thumbnail_url, say)}
                      alt=""
                      loading="lazy"
                      className="size-full object-cover object-top"
                    />
                  ) : (
                    <Globe size={28} aria-hidden className="text-subtle-foreground" />
                  )}
                </div>
                <div className="p-4">
                  <h2 className="flex items-center gap-2 text-sm font-medium">
                    <Link
                      to={`/customers/websites?new&template=${encodeURIComponent(slug ?? id ?? '')}`}
                      className="min-w-0 truncate after:absolute after:inset-0"
                    >
                      {say(name ?? '')}
                    </Link>
                    {workspace_id === workspaceId && <Tag>{t('ours', 'Ours')}</Tag>}
                  </h2>
                  <p className="mt-0.5 line-clamp-2 text-xs text-muted-foreground">
                    {say(description || category || '')}
                  </p>
                </div>
              </li>
            )
          })}
        </ul>
      )}
    </QueryView>
  )
}
