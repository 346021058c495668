/*
 * Lays out the start page of the notes: a notice when no AI provider is there, the figures, the
 * coming meetings, the active note-takers and the latest notes. Two queries decide what appears.
 * The one for the latest notes feeds the list through QueryView and also decides whether the
 * figures are shown; the one for the provider controls the notice. The other panels take no props
 * from here and so do not depend on either answer.
 */
import { useQuery } from '@tanstack/react-query'
import { Mic } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { NotesPage } from '~/modules/meetings/notes/NotesPage'
import { latestNotesQuery } from '~/modules/meetings/notes/recordingsData'
import { useRecordingTitle } from '~/modules/meetings/notes/useRecordingTitle'
import { notesAddress, recordingAddress } from '~/modules/meetings/services/recordingAddress'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { ActiveBotsPanel } from './ActiveBotsPanel'
import { ComingMeetingsList } from './ComingMeetingsList'
import { MeetingFigures } from './MeetingFigures'

/** What comes, what is under way, and what the latest notes say. */
export function NotesOverview() {
  const { t } = useTranslation('notes')
  // Used with '?record', which keeps the current path and replaces the query string, so the person
  // stays on this page.
  const navigate = useNavigate()
  // Read twice below. The figures are left out only once the answer is an empty list: while it
  // loads or after it failed without data, the length is undefined, which is not 0, and they are
  // shown. A new workspace thus sees the empty state without a row of zeros above it.
  const latest = useQuery(latestNotesQuery(useWorkspaceId()))
  // The notice compares with false on purpose. Before the answer is there the value is undefined,
  // and a plain negation would flash the notice at everybody while the page loads.
  const { data: hasProvider } = useQuery(aiProviderQuery)
  return (
    <NotesPage view="overview">
      <div className="scroll-region">
        {hasProvider === false && (
          <div className="px-4 pt-4 md:px-6">
            <MissingAI
              text={t(
                'noProvider',
                'AI is not available here yet. Recordings keep what browsers wrote down, and their notes are sentences of the talk.',
              )}
            />
          </div>
        )}
        {latest.data?.length !== 0 && <MeetingFigures />}
        <div className="grid lg:grid-cols-2">
          <div className="min-w-0">
            <ComingMeetingsList />
          </div>
          <div className="min-w-0 lg:border-s">
            <ActiveBotsPanel />
            <section aria-label={t('latest', 'Latest notes')} className="border-t px-4 py-5 md:px-6">
              <h2 className="flex min-h-8 items-center text-sm font-semibold">{t('latest', 'Latest notes')}</h2>
              <QueryView
                query={latest}
                size="panel"
                errorTitle={t('notetaker.insights.failedToLoadRecordings', 'Failed to load recordings')}
                skeleton={<Skeleton size="panel" rows={5} />}
                empty={
                  <EmptyState
                    size="panel"
                    icon={Mic}
                    title={t('none', 'No recordings yet')}
                    text={t('noneText', 'Record a talk or your screen, and read afterwards what was said and promised')}
                    actions={
                      <Button icon={Mic} onClick={() => void navigate('?record')}>
                        {t('nav:recordTalk', 'Record a conversation')}
                      </Button>
                    }
                  />
                }
              >
                {(notes) => <LatestNotes notes={notes} />}
              </QueryView>
            </section>
          </div>
        </div>
      </div>
    </NotesPage>
  )
}

/**
 * The fields this list works with. Title, start and summary may be null, so the markup must cope
 * without them.
 */
type Note = { id: string; title: string | null; created_at: string; started_at: string | null; summary: string | null }

/**
 * Lists the notes in the order given, without sorting or cutting them. Each row is one link to its
 * recording, and the summary line is left out when it is null or empty. The link to all recordings
 * stands below the list, so it comes with the notes and not with the empty state.
 */
function LatestNotes({ notes }: { notes: Note[] }) {
  const { t } = useTranslation('notes')
  // Takes the whole note and not just its title, which may be null. The time in the row is a
  // separate matter: it is created_at, not started_at.
  const titleOf = useRecordingTitle()
  return (
    <>
      <ul className="mt-1 divide-y">
        {notes.map((note) => (
          <li key={note.id}>
            <Link
              to={recordingAddress(note.id)}
              className="ring-inset-focus -mx-2 block rounded-sm px-2 py-2.5 text-sm hover:bg-hover"
            >
              <span className="flex items-baseline gap-3">
                <span className="min-w-0 flex-1 truncate font-medium">{titleOf(note)}</span>
                <span className="tnum shrink-0 text-xs text-muted-foreground">
                  <Moment value={note.created_at} />
                </span>
              </span>
              {note.summary && <span className="mt-0.5 line-clamp-2 text-muted-foreground">{note.summary}</span>}
            </Link>
          </li>
        ))}
      </ul>
      <Link
        to={notesAddress}
        className="touch-target relative mt-3 inline-block text-sm font-medium text-primary-text hover:underline"
      >
        {t('allNotes', 'All recordings')}
      </Link>
    </>
  )
}
