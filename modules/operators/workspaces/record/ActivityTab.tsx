/*
 * Shows the identity events of one workspace, with a search, an event type, a span of days and
 * pages. All four live in one filter state, which together with recordId builds the query, so any
 * change to a control leads to a new request. Controls that narrow the list go through narrow and
 * return to the first page, while Pagination changes the page alone. The identityEvents table
 * supplies both the choices of the type field and the icon and label of each row.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { useSettledText } from '~/shared/records/useSettledText'
import { DateRangePicker } from '~/shared/ui/DateRangePicker'
import { Moment } from '~/shared/ui/Moment'
import { Pagination } from '~/shared/ui/Pagination'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Select } from '~/shared/ui/Select'
import { eventsOnPage, identityEventsQuery, type EventFilter } from './identityData'
import { identityEvents, otherEvent } from './identityEvents'
import { MetaCell } from './MetaCell'

/** Who signed in from where, second factors, invitations and visits by support. */
export function ActivityTab({ recordId }: { recordId: string }) {
  const { t } = useTranslation('admin')
  // Pages count from 0, so the first row of a page is page times eventsOnPage. 'all' is the type
  // that stands for no choice, and also what a cleared type field falls back to.
  const [filter, setFilter] = useState<EventFilter>({
    page: 0,
    type: 'all',
    span: { from: null, to: null },
    search: '',
  })
  // The order of the spreads matters: page 0 overrides the old page, and the changes come last.
  // From page 3 with a new type, the result is page 0 with that type and the old search and days.
  // Without the reset, a narrower list could open on a page it no longer has.
  const narrow = (changes: Partial<EventFilter>) => setFilter((before) => ({ ...before, page: 0, ...changes }))
  // The field gets its props from this hook, and the filter takes the words only when the hook
  // hands them over, trimmed of outer spaces.
  const search = useSettledText(filter.search, (words) => narrow({ search: words.trim() }))
  // The keys of the table are the values to filter by, so an event type missing from it cannot be
  // chosen, though it still appears under 'all'.
  const types = Object.entries(identityEvents).map(([value, { label }]) => ({
    value,
    label: t(label.key, label.english),
  }))
  return (
    <div className="flex min-h-full flex-col">
      <div className="flex flex-wrap items-center gap-2 px-4 py-3 md:px-6">
        <div className="w-64">
          <SearchField {...search} size="sm" label={t('events.search', 'Search by name, address or IP')} />
        </div>
        <div className="w-48">
          <Select
            hideLabel
            size="sm"
            label={t('events.type', 'Event')}
            options={[{ value: 'all', label: t('events.all', 'All events') }, ...types]}
            value={filter.type}
            onChange={(type) => narrow({ type: type ?? 'all' })}
          />
        </div>
        <div className="w-60">
          <DateRangePicker
            hideLabel
            size="sm"
            label={t('events.days', 'Days')}
            value={filter.span}
            onChange={(span) => narrow({ span })}
          />
        </div>
      </div>
      <QueryView
        query={useQuery(identityEventsQuery(recordId, filter))}
        errorTitle={t('events.failed', 'The events could not be loaded')}
      >
        {({ events, hasMore }) => (
          <>
            <ul className="flex-1 divide-y border-t text-sm">
              {events.length === 0 && (
                <li className="px-6 py-5 text-muted-foreground">{t('events.none', 'No events')}</li>
              )}
              {events.map((event) => {
                // An event type missing from the table still gets a row: it takes the otherEvent
                // icon, and its raw name with the underscores turned into spaces, so
                // 'some_new_event' reads 'some new event'.
                const known = identityEvents[event.event_type]
                const Icon = known?.icon ?? otherEvent
                // The row asks for the keys of the result, and MetaCell is drawn only when there
                // is at least one, so an event without details leaves no empty line.
                const details = jsonObject(event.details)
                return (
                  <li key={event.id} className="flex min-h-12 items-center gap-3 px-4 py-1.5 md:px-6">
                    <Icon size={16} aria-hidden className="shrink-0 text-subtle-foreground" />
                    <span className="min-w-0 flex-1">
                      <span className="block truncate">
                        {known ? t(known.label.key, known.label.english) : event.event_type.replaceAll('_', ' ')}
                      </span>
                      <span className="block truncate text-xs text-muted-foreground">
                        {[event.person?.display_name, event.email, event.ip_address].filter(Boolean).join(' · ')}
                      </span>
                      {Object.keys(details).length > 0 && <MetaCell details={details} />}
                    </span>
                    <span className="text-xs text-muted-foreground">
                      <Moment value={event.created_at} />
                    </span>
                  </li>
                )
              })}
            </ul>
            <Pagination
              first={filter.page * eventsOnPage}
              count={events.length}
              hasMore={hasMore}
              onPage={(step) => setFilter((before) => ({ ...before, page: before.page + step }))}
            />
          </>
        )}
      </QueryView>
    </div>
  )
}
