import { useInfiniteQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { createElement, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { classes } from '~/shared/ui/classes'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { Skeleton } from '~/shared/ui/Skeleton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { toneClasses } from '~/shared/ui/tones'
import { auditLogQuery, type AuditFilter } from './auditData'
import {
  actionLooks,
  auditActionKind,
  auditCategories,
  auditEntityLink,
  outsideActor,
  type AuditEvent,
} from './auditEvents'
import { auditResultBadge } from './auditResultBadge'
import { shownName } from './auditSummary'
import { CopyIdChip } from './CopyIdChip'
import { signInMethodLabel } from './signInMethodLabel'
import { useAuditSummary } from './useAuditSummary'
import { useAuditWords } from './useAuditWords'

type Props = {
  filter: AuditFilter
  /** Shown where nothing fits the filter. */
  noMatch?: ReactNode
  /** The line that is shown beside the list, by its source and id. */
  openId?: string
  onOpen: (event: { id: string; source: string }) => void
}

/** What happened in the workspace, the last first: who did what, to which record, and how it ended. */
export function AuditList({ filter, noMatch, openId, onOpen }: Props) {
  const { t, i18n } = useTranslation('audit')
  const query = useInfiniteQuery(auditLogQuery(useWorkspaceId(), filter))
  const wordsOf = useAuditWords()
  const summarize = useAuditSummary()
  const addressOf = useRecordAddress()
  const clock = new Intl.DateTimeFormat(i18n.language, {
    day: 'numeric',
    month: 'short',
    hour: 'numeric',
    minute: '2-digit',
  })
  const whenOf = ({ created_at }: AuditEvent) => (
    <time dateTime={created_at} className="tnum text-muted-foreground">
      {clock.format(new Date(created_at))}
    </time>
  )
  const markOf = ({ event_type }: AuditEvent) => {
    const { icon, tone } = actionLooks[auditActionKind(event_type)]
    return (
      <span
        className={classes('flex size-6 shrink-0 items-center justify-center rounded-full', toneClasses[tone].soft)}
      >
        {createElement(icon, { size: 12, 'aria-hidden': true })}
      </span>
    )
  }
  const linkOf = (event: AuditEvent) => auditEntityLink(event.entity_type, event.entity_id, event, addressOf)
  const summaryOf = (event: AuditEvent) => {
    const details = jsonObject(event.details)
    return (
      signInMethodLabel({ provider_type: jsonText(details.provider_type) || null, details }, t) ?? summarize(details)
    )
  }
  const nameOf = (event: AuditEvent) => {
    const href = linkOf(event)
    const name = shownName(event.entity_name ?? '', i18n.language) || (href ? t('open', 'Open') : summaryOf(event))
    if (!href) return <span className="truncate text-muted-foreground">{name}</span>
    return (
      <TextLink isCut to={href}>
        {name}
      </TextLink>
    )
  }
  const resultOf = ({ result }: AuditEvent) => {
    const { icon, label, tone } = auditResultBadge(result, t)
    if (result === 'success')
      return (
        <span className="inline-flex items-center gap-1.5 text-green-text">
          {createElement(icon, { size: 14, 'aria-hidden': true })}
          {label}
        </span>
      )
    return <StatusBadge status={result} label={label} variant={tone} icon={icon} />
  }
  const whoOf = (event: AuditEvent) =>
    outsideActor(event, t) ?? <Person id={event.actor_id} formerName={jsonText(jsonObject(event.details).actor_name)} />
  const categoryOf = ({ category }: AuditEvent) => {
    const known = auditCategories.find(({ value }) => value === category)
    return known ? t(known.label.key, known.label.english) : category
  }
  return (
    <QueryView
      query={query}
      skeleton={<Skeleton rows={12} />}
      errorTitle={t('notLoaded', 'The activity could not be loaded')}
      empty={noMatch || <EmptyState icon={History} title={t('none', 'Nothing has happened yet')} />}
    >
      {(events) => (
        <>
          <DataTable
            label={t('title', 'Audit trail')}
            rows={events.map((event) => ({ ...event, id: `${event.source} ${event.id}`, own_id: event.id }))}
            nameOf={wordsOf}
            openId={openId}
            columns={[
              {
                id: 'what',
                label: t('what', 'What happened'),
                width: 250,
                grow: 2,
                cell: (event) => (
                  <span className="flex min-w-0 items-center gap-2.5">
                    {markOf(event)}
                    <RowButton onClick={() => onOpen({ id: event.own_id, source: event.source })}>
                      {wordsOf(event)}
                    </RowButton>
                  </span>
                ),
              },
              { id: 'record', label: t('record', 'Record'), width: 150, grow: 2, stays: true, cell: nameOf },
              {
                id: 'who',
                label: t('who', 'Who'),
                width: 150,
                cell: whoOf,
              },
              { id: 'when', label: t('when', 'When'), width: 130, grow: 0, stays: true, cell: whenOf },
              { id: 'result', label: t('howItEnded', 'Result'), width: 136, grow: 0, cell: resultOf },
              {
                id: 'category',
                label: t('kind', 'Kind'),
                width: 128,
                grow: 0,
                cell: (event) => <span className="text-muted-foreground">{categoryOf(event)}</span>,
              },
              {
                id: 'id',
                label: t('id', 'ID'),
                width: 132,
                grow: 0,
                cell: ({ entity_id }) => entity_id && <CopyIdChip value={entity_id} label={t('id', 'ID')} />,
              },
            ]}
            listRow={(event) => ({
              onOpen: () => onOpen({ id: event.own_id, source: event.source }),
              mark: markOf(event),
              title: wordsOf(event),
              detail: (
                <>
                  <span className="me-2 empty:hidden">{whoOf(event)}</span>
                  {clock.format(new Date(event.created_at))}
                  {event.entity_name && ` · ${shownName(event.entity_name, i18n.language)}`}
                </>
              ),
              badge: event.result !== 'success' && resultOf(event),
            })}
          />
          {query.isFetchNextPageError && (
            <ErrorState
              size="inline"
              title={t('olderNotLoaded', 'Older activity could not be loaded')}
              onRetry={() => void query.fetchNextPage()}
            />
          )}
          {query.hasNextPage && !query.isFetchNextPageError && (
            <div className="shrink-0 border-t px-4 py-2 md:px-6">
              <Button size="sm" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
                {t('older', 'Show older')}
              </Button>
            </div>
          )}
        </>
      )}
    </QueryView>
  )
}
