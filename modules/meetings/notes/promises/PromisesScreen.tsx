import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { TextLink } from '~/shared/ui/TextLink'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { NotesPage } from '~/modules/meetings/notes/NotesPage'
import { recordingAddress } from '~/modules/meetings/services/recordingAddress'
import { promisesQuery } from '~/modules/meetings/notes/recordingsData'
import { useCorrectable } from '~/modules/meetings/notes/useCorrectable'
import { useRecordingChanges } from '~/modules/meetings/notes/useRecordingChanges'
import { useRecordingTitle } from '~/modules/meetings/notes/useRecordingTitle'
import { notedPromisesQuery } from '~/modules/meetings/services/promises/meetingPromises'
import type { StoredActionItem } from '~/packages/core/meetings/actionItem'
import { MeetingPromises } from './MeetingPromises'
import { PromiseRow } from './PromiseRow'

type Shown = 'open' | 'kept' | 'all'

/** What was promised in all recordings, by recording. */
export function PromisesScreen() {
  const { t } = useTranslation('notes')
  const titleOf = useRecordingTitle()
  const query = useQuery(promisesQuery(useWorkspaceId()))
  const correctable = useCorrectable(query.data ?? [])
  const { changeItem } = useRecordingChanges()
  const [shown, setShown] = useState<Shown>('open')
  /** What is ticked off here stays in view until another filter is chosen. */
  const [inView, setInView] = useState<ReadonlySet<string>>(new Set())
  const chosen = (key: string, items: readonly StoredActionItem[] | null) =>
    (items ?? []).filter(
      ({ id, type, completed = false }) =>
        type !== 'decision' && (shown === 'all' || completed === (shown === 'kept') || inView.has(`${key} ${id}`)),
    )
  const recordings = (query.data ?? [])
    .map((recording) => ({ ...recording, items: chosen(recording.id, recording.action_items) }))
    .filter(({ items }) => items.length > 0)
  const noted = useQuery(notedPromisesQuery(useWorkspaceId()))
  const meetings = (noted.data ?? [])
    .map((meeting) => ({ ...meeting, items: chosen(meeting.key, meeting.items) }))
    .filter(({ items }) => items.length > 0)
  const keepInView = () =>
    setInView(
      new Set(
        [...recordings.map((one) => ({ ...one, key: one.id })), ...meetings].flatMap(({ key, items }) =>
          items.map((item) => `${key} ${item.id}`),
        ),
      ),
    )
  return (
    <NotesPage view="promises">
      <FilterBar>
        <div className="w-36 shrink-0">
          <Select<Shown>
            size="sm"
            hideLabel
            label={t('whichPromises', 'Which promises')}
            value={shown}
            onChange={(next) => {
              setShown(next)
              setInView(new Set())
            }}
            options={[
              { value: 'open', label: t('openOnes', 'Open') },
              { value: 'kept', label: t('keptOnes', 'Kept') },
              { value: 'all', label: t('allOnes', 'All') },
            ]}
          />
        </div>
      </FilterBar>
      <section
        {...{ tabIndex: 0 }}
        aria-label={t('promises', 'Promises')}
        onPointerDownCapture={keepInView}
        onKeyDownCapture={keepInView}
        className="ring-inset-focus scroll-region"
      >
        <QueryView query={query} errorTitle={t('promisesFailed', 'The promises could not be loaded')}>
          {() =>
            recordings.length + meetings.length === 0 ? (
              <EmptyState
                icon={CircleCheck}
                title={shown === 'open' ? t('nothingOpen', 'Nothing is open') : t('noPromises', 'Nothing here yet')}
                text={t('promisesText', 'What people promise in recorded talks is listed here until it is kept')}
              />
            ) : (
              <div className="mx-auto grid max-w-form gap-6 py-4">
                {meetings.map((meeting) => (
                  <section key={meeting.key} aria-label={meeting.title}>
                    <h2 className="flex items-baseline gap-3 px-5 pb-1 text-sm">
                      <span className="min-w-0 truncate font-semibold">{meeting.title}</span>
                      <span className="shrink-0 text-xs text-muted-foreground">
                        <Moment value={meeting.heldAt} />
                      </span>
                    </h2>
                    <MeetingPromises meeting={meeting} items={meeting.items} heldAt={meeting.heldAt} />
                  </section>
                ))}
                {recordings.map((recording) => (
                  <section key={recording.id} aria-label={titleOf(recording)}>
                    <h2 className="flex items-baseline gap-3 px-5 pb-1 text-sm">
                      <TextLink isPlain isStrong isCut to={`${recordingAddress(recording.id)}?tab=actions`}>
                        {titleOf(recording)}
                      </TextLink>
                      <span className="shrink-0 text-xs text-muted-foreground">
                        <Moment value={recording.created_at} />
                      </span>
                    </h2>
                    <ul>
                      {recording.items.map((item) => (
                        <PromiseRow
                          key={item.id}
                          item={item}
                          recordingId={recording.id}
                          recordingTitle={titleOf(recording)}
                          onChange={
                            correctable.has(recording.id)
                              ? (changes) => void changeItem({ id: recording.id, item: item.id, changes })
                              : undefined
                          }
                        />
                      ))}
                    </ul>
                  </section>
                ))}
              </div>
            )
          }
        </QueryView>
      </section>
    </NotesPage>
  )
}
