import { Plus } from 'lucide-react'
import { Suspense, useContext, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { MeetingDialog } from '~/modules/meetings/services/MeetingDialog'
import { MeetingList } from '~/modules/meetings/services/MeetingList'
import { Button } from '~/shared/ui/Button'
import { Skeleton } from '~/shared/ui/Skeleton'
import { classes } from '~/shared/ui/classes'
import { PageStart } from '~/shared/ui/pageStart'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { ActivityList } from '~/modules/chat/catchUp/ActivityList'
import { TriageCards } from '~/modules/chat/catchUp/TriageCards'
import { useViewNames } from '~/modules/chat/channels/useViewNames'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import type { ChatView } from '~/modules/chat/hosts/chatPlace'
import { SavedList } from '~/modules/chat/saved/SavedList'
import { ThreadList } from '~/modules/chat/threads/ThreadList'
import { BackButton } from './BackButton'
import { MeetingTabs } from './MeetingTabs'

const HuddleHistory = lazyPart(() => import('~/modules/chat/huddles/HuddleHistory').then((file) => file.HuddleHistory))

/** A list over all conversations, in the place of one of them. */
export function ViewPage({ view }: { view: ChatView }) {
  const { t } = useTranslation('chat')
  const { open, isNarrow, isDock } = useChatHost()
  const pageStart = useContext(PageStart)
  const names = useViewNames()
  const isMeetings = view === 'meetings' || view === 'huddles'
  const title = isMeetings ? names.meetings : names[view]
  usePageTitle(isDock ? undefined : names[view])
  const Title = isDock ? 'h2' : 'h1'
  return (
    <section aria-label={title} className="flex min-h-0 flex-1 flex-col">
      <header
        className={classes('flex shrink-0 items-center gap-2 border-b', isDock ? 'h-11 px-4' : 'h-14 px-4 md:px-6')}
      >
        {isNarrow ? (
          <BackButton label={t('allConversations', 'All conversations')} onClick={() => void open({})} />
        ) : (
          pageStart
        )}
        <Title className={isDock ? 'text-sm font-semibold' : 'heading text-xl'}>{title}</Title>
        {isMeetings && <NewMeeting isDock={isDock} />}
      </header>
      {isMeetings && <MeetingTabs view={view} />}
      <div className={classes('mx-auto flex min-h-0 w-full flex-1 flex-col', !isNarrow && 'max-w-read')}>
        {view === 'saved' && <SavedList />}
        {view === 'threads' && <ThreadList />}
        {view === 'activity' && <ActivityList />}
        {isMeetings && (
          <Suspense fallback={<Skeleton size="panel" rows={6} />}>
            {view === 'huddles' ? <HuddleHistory /> : <MeetingList />}
          </Suspense>
        )}
        {view === 'catch-up' && (
          <div className="min-h-0 flex-1 overflow-y-auto p-4">
            <TriageCards />
          </div>
        )}
      </div>
    </section>
  )
}

function NewMeeting({ isDock }: { isDock: boolean }) {
  const { t } = useTranslation('chat')
  const [isPlanning, setPlanning] = useState(false)
  return (
    <>
      <span className="flex-1" />
      <Button
        variant={isDock ? 'ghost' : 'primary'}
        size={isDock ? 'sm' : 'md'}
        icon={Plus}
        onClick={() => setPlanning(true)}
      >
        {t('newMeeting', 'New Meeting')}
      </Button>
      {isPlanning && (
        <Suspense fallback={null}>
          <MeetingDialog id="new" onClose={() => setPlanning(false)} />
        </Suspense>
      )}
    </>
  )
}
