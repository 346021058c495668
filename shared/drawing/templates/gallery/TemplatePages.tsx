import { useQuery } from '@tanstack/react-query'
import { FileWarning } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { WholePage } from '~/shared/drawing/page/WholePage'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { templateContentQuery } from '~/shared/drawing/templates/templateContent'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { WhenSeen } from '~/shared/ui/WhenSeen'

/** Pages one below the other, each drawn when it is scrolled to. */
export function PagesBelowEachOther({ pages }: { pages: DesignPage[] }) {
  const { t } = useTranslation('templates')
  return (
    <div className="grid gap-6">
      {pages.map((page, index) => (
        <figure key={page.id}>
          <div className="overflow-hidden rounded-xs shadow-md" style={{ aspectRatio: page.width / page.height }}>
            <WhenSeen className="size-full">{() => <WholePage page={page} />}</WhenSeen>
          </div>
          <figcaption className="tnum mt-2 text-center text-xs text-muted-foreground">
            {t('pageOf', '{{number}} of {{count}}', { number: index + 1, count: pages.length })}
          </figcaption>
        </figure>
      ))}
    </div>
  )
}

/** All pages of a template as they are now. */
export function TemplatePages({ id, language }: { id: string; language?: string }) {
  const { t } = useTranslation('templates')
  const content = useQuery(templateContentQuery(id, language))
  return (
    <QueryView
      query={content}
      size="panel"
      errorTitle={t('notShown', 'This template could not be loaded')}
      skeleton={<div aria-hidden className="aspect-3/4 animate-skeleton rounded-xs bg-muted" />}
    >
      {(template) =>
        template?.pages.length ? (
          <PagesBelowEachOther pages={template.pages} />
        ) : (
          <EmptyState
            size="panel"
            icon={FileWarning}
            title={t('unreadable', 'This template cannot be read')}
            text={t('unreadableText', 'It has no content that a design could begin with.')}
          />
        )
      }
    </QueryView>
  )
}
