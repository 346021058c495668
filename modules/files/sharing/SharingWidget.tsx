import { useQuery } from '@tanstack/react-query'
import { Link2, Monitor, ShieldX, Smartphone, Tablet } from 'lucide-react'
import { createElement } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { classes } from '~/shared/ui/classes'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { parseUserAgent, sharingAnalyticsQuery, type SharingAnalytics } from './sharingAnalytics'

/** Older ones are not looked at. */
const countedVisits = 50

const devices = { desktop: Monitor, mobile: Smartphone, tablet: Tablet }

/** How people outside use the links to files. */
export function SharingWidget({ size = 'medium' }: PartProps) {
  const { t } = useTranslation('files')
  const query = useQuery(sharingAnalyticsQuery(useWorkspaceId()))
  return (
    <Card
      title={t('sharing.title', 'Shared links')}
      open={{ href: '/brand/dam/files/workspace', label: t('sharing.open', 'Open files') }}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('sharing.failed', 'The visits to your links could not be loaded')}
        skeleton={<Skeleton size="panel" rows={5} />}
      >
        {(stats) =>
          stats.topSharedAssets.length === 0 ? (
            <EmptyState
              icon={Link2}
              size="panel"
              title={t('sharing.empty', 'No file is shared by a link')}
              text={t('sharing.emptyText', 'Share one from its menu, and see here who opens it.')}
            />
          ) : (
            <>
              <Figures stats={stats} isNarrow={size === 'small'} />
              <div className={classes('grid min-w-0', size !== 'small' && 'sm:grid-cols-2')}>
                <TopShared stats={stats} />
                <LatestVisits stats={stats} most={size === 'large' ? 10 : 5} />
              </div>
            </>
          )
        }
      </QueryView>
    </Card>
  )
}

type Props = { stats: SharingAnalytics }

function Figures({ stats, isNarrow }: Props & { isNarrow: boolean }) {
  const { t, i18n } = useTranslation('files')
  const figures: [label: string, count: number][] = [
    [t('sharing.openLinks', 'Open links'), stats.activeLinks],
    [t('sharing.withPassword', 'With a password'), stats.passwordProtected],
    [t('sharing.downloads', 'Downloads'), stats.totalDownloads],
    [
      stats.totalViews < countedVisits ? t('sharing.allVisits', 'Visits') : t('sharing.visits', 'Last 50 visits'),
      stats.totalViews,
    ],
    [t('sharing.refused', 'Refused among them'), stats.failedAttempts],
  ]
  return (
    <dl className={classes('grid grid-cols-2 gap-x-4 gap-y-3 px-4 pb-3', !isNarrow && 'sm:grid-cols-5')}>
      {figures.map(([label, count]) => (
        <div key={label} className="min-w-0">
          <dt className="truncate text-xs text-muted-foreground">{label}</dt>
          <dd className="heading tnum text-xl">{count.toLocaleString(i18n.language)}</dd>
        </div>
      ))}
    </dl>
  )
}

function TopShared({ stats }: Props) {
  const { t } = useTranslation('files')
  const addressOf = useRecordAddress()
  return (
    <section className="min-w-0" aria-label={t('sharing.top', 'Most shared')}>
      <h3 className="px-4 pt-2 pb-1 text-xs font-medium text-subtle-foreground">{t('sharing.top', 'Most shared')}</h3>
      <ul className="pb-2">
        {stats.topSharedAssets.map(({ asset_id, asset_name, record_kind, link_count, access_count }) => (
          <CardRow key={asset_id} href={addressOf(record_kind, asset_id)}>
            <span className="min-w-0 flex-1 truncate">{asset_name || t('sharing.unknown', 'Unknown')}</span>
            <span className="tnum shrink-0 text-xs text-muted-foreground">
              {t('sharing.links', {
                defaultValue_one: '{{count}} link',
                defaultValue_other: '{{count}} links',
                count: link_count,
              })}
              {' · '}
              {t('sharing.visitCount', {
                defaultValue_one: '{{count}} visit',
                defaultValue_other: '{{count}} visits',
                count: access_count,
              })}
            </span>
          </CardRow>
        ))}
      </ul>
    </section>
  )
}

function LatestVisits({ stats, most }: Props & { most: number }) {
  const { t } = useTranslation('files')
  const addressOf = useRecordAddress()
  const names = {
    desktop: t('sharing.desktop', 'Computer'),
    mobile: t('sharing.mobile', 'Phone'),
    tablet: t('sharing.tablet', 'Tablet'),
  }
  const title = t('sharing.latest', 'Latest visits')
  return (
    <section className="min-w-0" aria-label={title}>
      <h3 className="px-4 pt-2 pb-1 text-xs font-medium text-subtle-foreground">{title}</h3>
      {stats.recentAccesses.length === 0 && (
        <p className="px-4 pb-4 text-sm text-muted-foreground">
          {t('sharing.noVisits', 'Nobody has opened a link yet')}
        </p>
      )}
      <ul className="pb-2">
        {stats.recentAccesses.slice(0, most).map((visit) => {
          const { device, browser } = parseUserAgent(visit.user_agent)
          const by = browser === 'Unknown' ? names[device] : `${names[device]}, ${browser}`
          return (
            <CardRow key={visit.id} href={addressOf(visit.record_kind, visit.asset_id)}>
              {createElement(visit.success ? devices[device] : ShieldX, {
                size: 16,
                className: classes('shrink-0', visit.success ? 'text-subtle-foreground' : 'text-red-text'),
                'aria-hidden': true,
              })}
              <span className="min-w-0 flex-1 truncate">{visit.asset_name || t('sharing.unknown', 'Unknown')}</span>
              <span className={classes('shrink-0 text-xs', visit.success ? 'text-muted-foreground' : 'text-red-text')}>
                {visit.success ? by : t('sharing.wrongPassword', 'Wrong password')}
              </span>
              <span className="tnum shrink-0 text-xs text-subtle-foreground">
                <Day value={visit.accessed_at} />
              </span>
            </CardRow>
          )
        })}
      </ul>
    </section>
  )
}
