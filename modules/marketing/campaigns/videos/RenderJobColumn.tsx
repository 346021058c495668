/*
 * Shows the render jobs of one status as a column with a heading, a count and a list that grows
 * page by page. The query is bound to workspace, campaign and status, so columns side by side load
 * independently of each other. Each job shows its keyword, its platform and variant, a failure if
 * there is one, and a link once it has an output. Rendering again is left to the caller through
 * onAgain.
 */
import { RotateCw } from 'lucide-react'
import { useInfiniteQuery } from '@tanstack/react-query'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { safeLink } from '~/shared/ui/safeLink'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { QueryView } from '~/shared/ui/QueryView'
import { renderJobsQuery, type RenderJob } from './videosData'

type Props = {
  label: string
  /**
   * Picks the colour of the dot beside the heading; the dot is hidden from screen readers, so the
   * label has to carry the meaning.
   */
  tone: Tone
  workspaceId: string
  /**
   * Null is passed on to the query as it is, for a column that is not tied to one campaign.
   */
  campaignId: string | null
  status: string
  /**
   * Without it no job offers to render again. With it the button still stays away from jobs that
   * are 'rendering', so a running job cannot be started a second time from here.
   */
  onAgain?: (job: RenderJob) => Promise<unknown>
}

/** The videos in one state. */
export function RenderJobColumn({ label, tone, workspaceId, campaignId, status, onAgain }: Props) {
  const { t } = useTranslation('videoAds')
  // The heading stands outside QueryView, so it stays visible while jobs load or fail; its count
  // is blank until data arrives. "Show more" appears while the query knows of a further page.
  const query = useInfiniteQuery(renderJobsQuery(workspaceId, campaignId, status))
  return (
    <section aria-label={label} className="flex min-w-60 flex-1 flex-col">
      <h2 className="flex h-8 items-center gap-2 text-sm font-medium">
        <span aria-hidden className={`size-2 rounded-full ${toneClasses[tone].solid}`} />
        {label}
        <span className="tnum text-subtle-foreground">{query.data?.count}</span>
      </h2>
      <QueryView query={query} size="panel" errorTitle={t('loadFailed', 'The videos could not be loaded')}>
        {({ jobs }) => (
          <>
            {jobs.length === 0 && <p className="py-3 text-sm text-muted-foreground">{t('forms.none', 'None')}</p>}
            <ul className="grid gap-2">
              {jobs.map((job) => (
                <li key={job.id} className="rounded-md border bg-card p-3 text-sm shadow-xs">
                  <p className="truncate font-medium">{job.keyword}</p>
                  <p className="truncate text-xs text-muted-foreground">
                    {[job.target_platform, job.variant_label].filter(Boolean).join(' · ')}
                  </p>
                  <Failure words={job.failure} />
                  <div className="mt-2 flex items-center gap-3">
                    {job.output_url && (
                      <a
                        href={safeLink(job.output_url)}
                        target="_blank"
                        rel="noreferrer"
                        className="text-primary-text hover:underline"
                      >
                        {t('watch', 'Watch')}
                      </a>
                    )}
                    {onAgain && job.status !== 'rendering' && (
                      <Button variant="link" size="sm" icon={RotateCw} onClick={() => onAgain(job)} loading={false}>
                        {t('again', 'Render again')}
                      </Button>
                    )}
                  </div>
                </li>
              ))}
            </ul>
            {query.hasNextPage && (
              <Button
                variant="ghost"
                size="sm"
                loading={query.isFetchingNextPage}
                onClick={() => query.fetchNextPage()}
              >
                {t('more', 'Show more')}
              </Button>
            )}
          </>
        )}
      </QueryView>
    </section>
  )
}

/**
 * A component of its own so that the hook runs once for each job; calling it inside the map would
 * change the number of hooks whenever the list grows.
 */
function Failure({ words }: { words: string | null }) {
  const reason = useStoredRefusal(words)
  // A job without a failure gives no reason, and then no paragraph is drawn.
  return reason && <p className="mt-1 text-xs text-red-text">{reason}</p>
}
