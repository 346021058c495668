import { colon } from '~/packages/core/languages/colon'
import { inSentence } from '~/packages/core/languages/inSentence'
import {
  ArrowDownLeft,
  CircleCheck,
  CircleX,
  Download,
  Pencil,
  Plus,
  Trash2,
  TriangleAlert,
  type LucideIcon,
} from 'lucide-react'
import { createElement } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useAuditWords } from '~/shared/activity/useAuditWords'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { Person } from '~/shared/people/Person'
import { classes } from '~/shared/ui/classes'
import { withWrittenSum } from '~/shared/records/timeline/withWrittenSum'
import { timeSince } from '~/shared/ui/times'
import { toneClasses } from '~/shared/ui/tones'
import { useDayName } from '~/shared/ui/useDayName'
import { useNow } from '~/shared/ui/useNow'
import { activityTypes, formatTeamActivityLabel, toneOfAction, type ActivityItem } from './activity'

const actionIcons: [action: RegExp, icon: LucideIcon][] = [
  [/^won$/, CircleCheck],
  [/^lost$/, CircleX],
  [/failed/, TriangleAlert],
  [/deleted|removed/, Trash2],
  [/import/, Download],
  [/created/, Plus],
  [/received|inbound|incoming/, ArrowDownLeft],
]

const priorityLooks: Record<string, string> = {
  high: 'bg-primary text-primary-foreground',
  medium: 'bg-blue-soft text-blue-text',
}

function useTitle({ kind, action, title, how_many, details }: ActivityItem): string {
  const { t, i18n } = useTranslation('crm')
  const { log } = useAllFeatures()
  const words = useAuditWords()
  const type = activityTypes[kind]
  // What no feature has words for is told by its icon and its kind.
  if (details && (log[action] || !title)) {
    const label = log[action]
      ? formatTeamActivityLabel(action, details, t, log)
      : words({ event_type: action, source: 'workspace', details })
    return title ? `${label}${colon()}${title}` : label
  }
  if (how_many > 1 && type) {
    return `${how_many.toLocaleString(i18n.language)} ${inSentence(t(type.plural.key, type.plural.english))}`
  }
  return title || (type ? t(type.label.key, type.label.english) : kind)
}

/** What happened, to what, by whom and when. It leads to the record where there is one. */
export function ActivityFeedItem({ activity }: { activity: ActivityItem }) {
  const { t, i18n } = useTranslation('crm')
  const addressOf = useRecordAddress()
  const now = useNow()
  const nameOfDay = useDayName()
  const title = useTitle(activity)
  const { kind, action, priority, actor_id, happened_at, record_kind, record_id, description, details, day } = activity
  const type = activityTypes[kind]
  const icon =
    actionIcons.find(([known]) => known.test(action))?.[1] ??
    (['updated', 'stage_changed'].includes(action) ? Pencil : (type?.icon ?? Pencil))
  const actionNames: Record<string, string> = {
    created: t('feed.created', 'New'),
    updated: t('feed.updated', 'Changed'),
    deleted: t('feed.deleted', 'Deleted'),
    stage_changed: t('feed.stageChanged', 'New stage'),
    won: t('feed.won', 'Won'),
    lost: t('feed.lost', 'Lost'),
  }
  const href =
    record_kind === 'import' && record_id
      ? `/customers/companies?import=${record_id}`
      : record_kind && record_id
        ? addressOf(record_kind, record_id)
        : undefined

  const said = description && withWrittenSum(description, i18n.language)

  const line = (
    <>
      <span
        className={classes(
          'relative flex size-7 shrink-0 items-center justify-center rounded-full',
          toneClasses[toneOfAction(action)].soft,
        )}
      >
        {createElement(icon, { size: 14, 'aria-hidden': true })}
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex min-h-7 items-center gap-2">
          <bdi className="min-w-0 truncate font-medium">{title}</bdi>
          {type && (
            <span
              className={classes(
                'flex h-4.5 shrink-0 items-center rounded-xs px-1 text-2xs font-medium',
                priorityLooks[priority] ?? 'bg-neutral-soft text-neutral-text',
              )}
            >
              {t(type.label.key, type.label.english)}
            </span>
          )}
        </span>
        {said && <span className="block truncate text-xs text-muted-foreground">{said}</span>}
        <span className="mt-0.5 flex items-center gap-1.5 text-xs whitespace-nowrap text-muted-foreground">
          {actor_id && (
            <>
              <span className="min-w-0 truncate">
                <Person id={actor_id} size={20} />
              </span>
              ·
            </>
          )}
          {!details && actionNames[action] && (
            <>
              <span>{actionNames[action]}</span>·
            </>
          )}
          <time dateTime={day ?? happened_at} className="tnum">
            {day ? nameOfDay(day) : timeSince(happened_at, now, i18n.language)}
          </time>
        </span>
      </span>
    </>
  )
  const look = 'mx-2 flex gap-3 rounded-sm px-2 py-1.5 text-sm'
  return (
    <li className="relative">
      <span
        aria-hidden
        className="absolute start-[29.5px] top-9 -bottom-1.5 w-px bg-border in-[li:last-child]:hidden"
      />
      {href ? (
        <Link to={href} className={classes(look, 'hover:bg-hover')}>
          {line}
        </Link>
      ) : (
        <div className={look}>{line}</div>
      )}
    </li>
  )
}
