import { useQuery } from '@tanstack/react-query'
import { MessageCircle } from 'lucide-react'
import { useContext, useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate, useParams, useSearchParams } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import { EmptyState } from '~/shared/ui/EmptyState'
import { PageStart } from '~/shared/ui/pageStart'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { ChannelList } from '~/modules/chat/channels/ChannelList'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { ChannelPage } from './ChannelPage'
import { ConnectionStatusLine } from './ConnectionStatusLine'
import { chooseExperience, useExperience } from './experience'
import { ExperienceChooser } from './ExperienceChooser'
import { lastChannelKey } from './lastChannel'

/** The chat: the full one, or the simple one that people choose and keep. */
export function ChatPage() {
  const { t } = useTranslation('chat')
  const { id } = useParams()
  const [address, setAddress] = useSearchParams()
  const isMobile = useIsMobile()
  const arrival = useFocusOnArrival()
  const experience = useExperience()
  const wanted = address.get('experience')
  usePageTitle(id ? undefined : t('chat', 'Chat'))
  useEffect(() => {
    if (!wanted || wanted === 'choose') return
    if (wanted === 'simple') chooseExperience('micro')
    if (wanted === 'full') chooseExperience('classic')
    setAddress(
      (now) => {
        now.delete('experience')
        return now
      },
      { replace: true },
    )
    // Told once by the address.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [wanted])
  const isSimple = experience === 'micro' && address.get('view') !== 'classic'
  const hasList = isMobile || isSimple
  const linked = address.get('channel')
  if (linked) return <Navigate to={`/chat/${linked}`} replace />
  return (
    <main
      {...arrival}
      className="flex min-h-0 min-w-0 flex-1 flex-col bg-card outline-none [--ground:hsl(var(--card))]"
    >
      <div
        className={
          isSimple
            ? 'mx-auto flex min-h-0 w-full max-w-140 flex-1 flex-col md:border-x'
            : 'flex min-h-0 flex-1 flex-col'
        }
      >
        {id ? <ChannelPage channelId={id} isSimple={isSimple} /> : hasList ? <ListPage /> : !wanted && <FirstChannel />}
        <ConnectionStatusLine />
      </div>
      {wanted === 'choose' && (
        <ExperienceChooser
          value={experience}
          onChoose={chooseExperience}
          onClose={() => setAddress({}, { replace: true })}
        />
      )}
    </main>
  )
}

function ListPage() {
  const { t } = useTranslation('chat')
  return (
    <>
      <header className="flex h-14 shrink-0 items-center gap-2 px-4">
        {useContext(PageStart)}
        <h1 className="heading text-xl">{t('chat', 'Chat')}</h1>
      </header>
      <div className="flex min-h-0 flex-1 flex-col px-2">
        <ChannelList />
      </div>
    </>
  )
}

/** Where the list stands beside, the page opens what was open last. */
function FirstChannel() {
  const { t } = useTranslation('chat')
  const { data: channels } = useQuery(channelsQuery(useWorkspaceId()))
  const last = localText.get(lastChannelKey)
  const first =
    channels?.find(({ id }) => id === last) ?? channels?.find(({ is_default }) => is_default) ?? channels?.[0]
  if (first) return <Navigate to={`/chat/${first.id}`} replace />
  return channels ? <EmptyState icon={MessageCircle} title={t('noChannels', 'No conversations yet')} /> : null
}
