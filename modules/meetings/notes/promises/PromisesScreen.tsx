import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { NotesPage } from '~/modules/meetings/notes/NotesPage'
import { recordingAddress } from '~/modules/meetings/services/recordingAddress'
import { promisesQuery } from '~/modules/meetings/notes/recordingsData'
import { useRecordingTitle } from '~/modules/meetings/notes/useRecordingTitle'
import { PromiseRow } from './PromiseRow'

type Shown = 'open' | 'kept' | 'all'

/** What was promised in all recordings, by recording. */
export function PromisesScreen() {
  const { t } = useTranslation('notes')
  const titleOf = useRecordingTitle()
  const query = useQuery(promisesQuery(useWorkspaceId()))
  const [shown, setShown] = useState<Shown>('open')
  /** What is ticked off here stays in view until another filter is chosen. */
  const [inView, setInView] = useState<ReadonlySet<string>>(new Set())
  const recordings = (query.data ?? [])
    .map((recording) => ({
      ...recording,
      items: (recording.action_items ?? []).filter(
        ({ id, type, completed = false }) =>
          type !== 'decision' &&
          (shown === 'all' || completed === (shown === 'kept') || inView.has(`${recording.id} ${id}`)),
      ),
    }))
    .filter(({ items }) => items.length > 0)
  const keepInView = () =>
    setInView(new Set(recordings.flatMap(({ id, items }) => items.map((item) => `${id} ${item.id}`))))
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
            recordings.length === 0 ? (
              <EmptyState
                icon={CircleCheck}
                title={shown === 'open' ? t('nothingOpen', 'Nothing is open') : t('noPromises', 'Nothing here yet')}
                text={t('promisesText', 'What people promise in recorded talks stands here until it is kept')}
              />
            ) : (
              <div className="mx-auto grid max-w-form gap-6 py-4">
                {recordings.map((recording) => (
                  <section key={recording.id} aria-label={titleOf(recording)}>
                    <h2 className="flex items-baseline gap-3 px-5 pb-1 text-sm">
                      <Link
                        to={`${recordingAddress(recording.id)}?tab=actions`}
                        className="min-w-0 truncate font-semibold hover:underline"
                      >
                        {titleOf(recording)}
                      </Link>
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
