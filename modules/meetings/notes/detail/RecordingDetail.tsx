import { useQuery } from '@tanstack/react-query'
import { ChevronLeft } from 'lucide-react'
import { useContext, useEffect, useState, type ReactNode } from 'react'
import { Link, useParams, useSearchParams } from 'react-router'
import { useMeetingAttendees } from '~/modules/meetings/services/list/meetingListData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { firstNameIn } from '~/packages/core/people/spokenName'
import { passageQuery } from '~/shared/reading/passages'
import { processingStages, unfinishedStages } from '~/packages/core/meetings/recording'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { rememberRecord } from '~/packages/core/workspace/recentRecords'
import { EmptyState } from '~/shared/ui/EmptyState'
import { TextLink } from '~/shared/ui/TextLink'
import { Moment } from '~/shared/ui/Moment'
import { PageStart } from '~/shared/ui/pageStart'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { TitleLine } from '~/shared/ui/TitleLine'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { PromiseList } from '~/modules/meetings/notes/promises/PromiseList'
import { notesAddress } from '~/modules/meetings/services/recordingAddress'
import { type MeetingRecording, openPromises, placeOfPassage } from '~/modules/meetings/notes/recordings'
import { meetingRecordingQuery } from '~/modules/meetings/notes/recordingsData'
import { useCorrectable } from '~/modules/meetings/notes/useCorrectable'
import { useRecordingChanges } from '~/modules/meetings/notes/useRecordingChanges'
import { useRecordingTitle } from '~/modules/meetings/notes/useRecordingTitle'
import { InsightsView } from './InsightsView'
import { MediaHeader } from './MediaHeader'
import { createPlayer, type Player } from '~/shared/recording/player'
import { RecordingMenus } from './RecordingMenus'
import { RecordingTitle } from './RecordingTitle'
import { SummaryView } from './SummaryView'
import { TranscriptChat, type TranscriptMessages } from './TranscriptChat'
import { TranscriptView } from './TranscriptView'

const tabs = ['overview', 'transcript', 'insights', 'chat', 'actions'] as const
type DetailTab = (typeof tabs)[number]

/** One recording: what plays, what was said, and what came of it. */
export function RecordingDetail() {
  const { t } = useTranslation('notes')
  const { id = '' } = useParams()
  const query = useQuery(meetingRecordingQuery(id))
  return (
    <QueryView query={query} errorTitle={t('notLoaded', 'The recording could not be loaded')}>
      {(recording) =>
        recording ? (
          <OpenRecording key={id} recording={recording} />
        ) : (
          <EmptyState
            title={t('missing', 'This recording can’t be found')}
            text={t('missingText', 'It was deleted, or only those who were there can open it')}
            actions={
              <TextLink isStrong size="sm" to={notesAddress}>
                {t('nav:meetingNotes', 'Meeting notes')}
              </TextLink>
            }
          />
        )
      }
    </QueryView>
  )
}

/** Begins where the address says: at a time, or at the passage that an answer or a search has named. */
function useNamedPlace(address: URLSearchParams, speakers: MeetingRecording['speakers'], player: Player): void {
  const [documentId = '', place] = (address.get('passage') ?? '').split('.')
  const { data: passage } = useQuery(passageQuery(documentId, Number(place) || 1))
  const said = passage?.[0] && placeOfPassage(passage[0].body, speakers)
  const start = said ?? (Number(address.get('t')) || 0)
  useEffect(() => {
    if (start > 0) player.seek(start, false)
  }, [player, start])
}

function OpenRecording({ recording }: { recording: MeetingRecording }) {
  const { t } = useTranslation('notes')
  const title = useRecordingTitle()(recording)
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const [address, setAddress] = useSearchParams()
  const [player] = useState(createPlayer)
  const [isFolded, setFolded] = useState(false)
  const [messages, setMessages] = useState<TranscriptMessages>([])
  const hasSide = useMatchMedia('(min-width: 80rem)')
  const { change, changeItem, reprocessRecording } = useRecordingChanges()
  const { id, action_items, speakers, user_id, processing_status, text, edited_text } = recording
  const canCorrect = useCorrectable([recording]).has(id)
  const items = action_items ?? []
  const isOwn = user_id === userId
  const wanted = tabs.find((one) => one === address.get('tab'))
  const tab: DetailTab = wanted ?? 'overview'
  usePageTitle(title)
  useEffect(() => rememberRecord(workspaceId, { kind: 'recording', id, name: title }), [workspaceId, id, title])
  useNamedPlace(address, speakers, player)

  const open = (next: DetailTab) => setAddress({ tab: next }, { replace: true })
  const playAt = (seconds: number) => {
    open('transcript')
    player.seek(seconds)
  }
  // What went well is not done again.
  const runAgain = () => {
    const unfinished = unfinishedStages(processing_status)
    reprocessRecording({ id, processing_status }, unfinished.length > 0 ? unfinished : [...processingStages])
  }
  const promises = (
    <PromiseList
      recordingId={id}
      recordingTitle={title}
      items={items}
      turns={speakers}
      onPlace={playAt}
      onChange={canCorrect ? (item, changes) => void changeItem({ id, item, changes }) : undefined}
    />
  )
  const views: Record<DetailTab, () => ReactNode> = {
    overview: () => (
      <SummaryView
        recording={recording}
        isOwn={isOwn}
        onTemplate={(template_id) =>
          void change({ id, changes: { template_id } }).then(() => reprocessRecording(recording, ['summarising_ai']))
        }
      />
    ),
    transcript: () => (
      <TranscriptView
        recording={recording}
        player={player}
        canEdit={canCorrect}
        onRunAgain={canCorrect ? runAgain : undefined}
      />
    ),
    insights: () => <InsightsView recording={recording} />,
    chat: () => (
      <TranscriptChat
        recordingId={id}
        hasText={Boolean(edited_text || text)}
        messages={messages}
        onChange={setMessages}
      />
    ),
    actions: () =>
      items.length > 0 ? (
        <div className="mx-auto max-w-read py-2">{promises}</div>
      ) : (
        <EmptyState
          title={t('noItems', 'Nothing was promised')}
          text={t('noItemsText', 'Promises and decisions are found in the text of the recording')}
        />
      ),
  }
  return (
    <div className="flex min-h-0 flex-1">
      <main
        {...useFocusOnArrival()}
        className="flex min-h-0 min-w-0 flex-1 flex-col bg-card outline-none short:overflow-y-auto [--ground:hsl(var(--card))]"
      >
        <header className="shrink-0 px-4 pt-3 md:px-6">
          <div className="flex h-8 items-center gap-1.5 text-sm text-muted-foreground">
            {useContext(PageStart)}
            <Link
              to={notesAddress}
              className="touch-target relative -ms-1 flex items-center gap-1 rounded-xs hover:text-foreground"
            >
              <ChevronLeft size={16} aria-hidden className="rtl:-scale-x-100" />
              {t('nav:meetingNotes', 'Meeting notes')}
            </Link>
          </div>
          <div className="my-1">
            <TitleLine
              field={
                <RecordingTitle
                  title={title}
                  onSave={isOwn ? (next) => change({ id, changes: { title: next } }) : undefined}
                />
              }
              actions={
                <RecordingMenus {...{ recording, title, isOwn }} onRunAgain={canCorrect ? runAgain : undefined} />
              }
            />
          </div>
          <p className="text-sm text-muted-foreground">
            <Moment value={recording.created_at} />
            <Speakers recording={recording} />
          </p>
          <MediaHeader recording={recording} player={player} isFolded={isFolded} />
        </header>
        <Tabs<DetailTab>
          isPageWide
          label={t('parts', 'Parts of the recording')}
          value={tab}
          onChange={open}
          tabs={[
            { value: 'overview', label: t('tab.overview', 'Overview') },
            { value: 'transcript', label: t('tab.transcript', 'Transcript') },
            { value: 'insights', label: t('tab.insights', 'Insights') },
            { value: 'chat', label: t('tab.chat', 'Chat') },
            { value: 'actions', label: t('tab.actions', 'Actions'), count: openPromises(items).length || undefined },
          ]}
        />
        <section
          {...{ tabIndex: 0 }}
          aria-label={title}
          // A film folds into its bar while one reads, and comes back at the top.
          onScroll={({ currentTarget: { scrollTop } }) =>
            setFolded((before) => (before ? scrollTop > 0 : scrollTop > 160))
          }
          className="ring-inset-focus scroll-region"
        >
          {views[tab]()}
        </section>
      </main>
      {hasSide && items.length > 0 && tab !== 'actions' && (
        <aside
          aria-label={t('outcome', 'What came of it')}
          className="w-panel shrink-0 overflow-y-auto border-s bg-background pb-6"
        >
          {promises}
        </aside>
      )}
    </div>
  )
}

const mostNames = 3

/** Of a meeting all who were there, guests too; else those whose voices have names. */
function Speakers({ recording }: { recording: MeetingRecording }) {
  const { t, i18n } = useTranslation('notes')
  const { speakers, meeting_id, started_at, ended_at, created_at } = recording
  const time = { since: started_at ?? created_at, until: ended_at ?? created_at }
  const { data: present = [] } = useMeetingAttendees(meeting_id ?? '', time)
  const heard = [...new Set((speakers ?? []).map(({ speaker }) => speaker))].filter(
    (name) => name && !/^Speaker \d/.test(name),
  )
  const names = present.length > 0 ? present.map(({ name }) => name) : heard
  if (names.length === 0) return null
  const shown = names.slice(0, mostNames).map(firstNameIn)
  const rest = names.length - shown.length
  const list = new Intl.ListFormat(i18n.language).format(
    rest > 0 ? [...shown, t('others', '{{count}} others', { count: rest })] : shown,
  )
  return (
    <>
      {comma()}
      {t('with', 'with {{names}}', { names: list })}
    </>
  )
}
