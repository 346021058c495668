import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { BarChart3, PanelRight, PhoneCall, Sparkles } from 'lucide-react'
import { useContext, useState } from 'react'
import { Link, useParams, useSearchParams } from 'react-router'
import { AgentTabs } from '~/shared/talks/AgentTabs'
import type { LiveTalk } from '~/shared/talks/liveTalks'
import { useLiveCommsFeed } from '~/shared/talks/useLiveCommsFeed'
import { useTalkState } from '~/shared/talks/useTalkState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { QueryView } from '~/shared/ui/QueryView'
import { TextLink } from '~/shared/ui/TextLink'
import type { Screen } from '~/shared/nav/feature'
import { Avatar } from '~/shared/ui/Avatar'
import { BackToList } from '~/shared/ui/BackToList'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { PageStart } from '~/shared/ui/pageStart'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { callAddress, callsAddress, leaderOf, nameOfCaller, numberAddress } from './calls'
import { CallCustomer } from './CallCustomer'
import { CallFigures } from './CallFigures'
import {
  agentNamesQuery,
  type AnsweredCall,
  answeredCallQuery,
  answeredCallsQuery,
  calledNumbersQuery,
} from './callsData'
import { CallView } from './CallView'

/** The calls that voice agents answer: those that go on now, those before, and the numbers. */
export function CallsPage() {
  const { t } = useTranslation('calls')
  const workspaceId = useWorkspaceId()
  const { numberId } = useParams()
  const [params] = useSearchParams()
  const openId = params.get('call') ?? ''
  const calls = useQuery(answeredCallsQuery(workspaceId))
  const listed = calls.data?.find(({ id }) => id === openId)
  const elsewhere = useQuery({ ...answeredCallQuery(openId), enabled: openId !== '' && !listed })
  const open = listed ?? (openId ? elsewhere.data : undefined)
  const hasSide = useMatchMedia('(min-width: 80rem)')
  const [isSheetOpen, setSheetOpen] = useState(false)
  // Beside the list there is room for them at any time.
  const showsFigures = params.has('figures')
  const isChosen = Boolean(open ?? numberId) || showsFigures
  usePageTitle(t('ai.title', 'AI Phone'))
  return (
    <div className="flex min-h-0 flex-1 bg-card">
      <CallRail calls={calls} openId={openId} numberId={numberId} isHidden={isChosen} />
      <main className={classes('min-h-0 min-w-0 flex-1 flex-col', isChosen ? 'flex' : 'hidden lg:flex')}>
        {isChosen && (
          <div className="flex items-center border-b px-4 py-2 lg:hidden">
            <BackToList href={callsAddress} label={t('title', 'Calls')} />
            <span className="flex-1" />
            {open && (
              <IconButton icon={PanelRight} label={t('common:details', 'Details')} onClick={() => setSheetOpen(true)} />
            )}
          </div>
        )}
        {open ? (
          <CallView key={open.id} call={open} />
        ) : numberId ? (
          <div className="min-h-0 flex-1 overflow-y-auto">
            <div className="max-w-form">
              <FeatureParts place="phone number" recordId={numberId} />
            </div>
          </div>
        ) : (
          <div className="min-h-0 flex-1 overflow-y-auto">
            <CallFigures />
          </div>
        )}
      </main>
      {open && hasSide && (
        <aside
          aria-label={t('common:details', 'Details')}
          className="w-panel shrink-0 overflow-y-auto border-s bg-background"
        >
          <CallCustomer call={open} />
        </aside>
      )}
      {open && !hasSide && (
        <Sheet title={t('common:details', 'Details')} isOpen={isSheetOpen} onClose={() => setSheetOpen(false)}>
          <CallCustomer call={open} />
        </Sheet>
      )}
    </div>
  )
}

type RailProps = {
  calls: UseQueryResult<AnsweredCall[]>
  openId: string
  numberId: string | undefined
  isHidden: boolean
}

function CallRail({ calls, openId, numberId, isHidden }: RailProps) {
  const { t } = useTranslation('calls')
  const workspaceId = useWorkspaceId()
  const { talks = [] } = useLiveCommsFeed()
  const live = talks.filter(({ kind }) => kind === 'call')
  const mayChange = useModuleAccess().canAccess('members', 'contribute')
  const head = 'px-4 pt-4 pb-2 text-xs text-muted-foreground'
  return (
    <section
      aria-label={t('title', 'Calls')}
      className={classes('w-full shrink-0 flex-col border-e lg:flex lg:w-list', isHidden ? 'hidden' : 'flex')}
    >
      <header className="flex h-14 shrink-0 items-center gap-1 ps-4 pe-2">
        {useContext(PageStart)}
        <h1 className="heading flex-1 text-lg">{t('nav:agents', 'Agents')}</h1>
        <Link
          to={`${callsAddress}?figures=1`}
          aria-label={t('figures.title', 'Figures')}
          className="flex size-8 items-center justify-center rounded-md text-muted-foreground hover:bg-hover"
        >
          <BarChart3 size={18} aria-hidden />
        </Link>
      </header>
      <div className="px-4">
        <AgentTabs value="calls" />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto">
        {live.length > 0 && (
          <>
            <h2 className={head}>{t('ai.live', 'Live now')}</h2>
            <ul className="divide-y border-y">
              {live.map((item) => (
                <LiveRow key={item.id} talk={item} isOpen={item.id === openId} />
              ))}
            </ul>
          </>
        )}
        <h2 className={head}>{t('ai.latest', 'Latest calls')}</h2>
        <QueryView
          query={calls}
          size="panel"
          empty={<p className="border-y px-4 py-3 text-sm text-muted-foreground">{t('ai.none', 'No calls yet')}</p>}
        >
          {(all) => (
            <ul className="divide-y border-y empty:hidden">
              {all
                .filter(({ id }) => !live.some((one) => one.id === id))
                .map((call) => (
                  <CallRow key={call.id} call={call} isOpen={call.id === openId} />
                ))}
            </ul>
          )}
        </QueryView>
        {mayChange && <Numbers openId={numberId} />}
        <FeatureParts place="voice agents" recordId={workspaceId} />
        <p className="p-4 text-sm">
          <TextLink to="/customers/calls">{t('ai.allCalls', 'All calls')}</TextLink>
        </p>
      </div>
    </section>
  )
}

const row = (isOpen: boolean) =>
  classes('ring-inset-focus flex items-center gap-3 px-4 py-2.5 text-sm', isOpen ? 'bg-primary-soft' : 'hover:bg-hover')

function LiveRow({ talk, isOpen }: { talk: LiveTalk; isOpen: boolean }) {
  const name = formatPhoneForDisplay(talk.name)
  return (
    <li>
      <Link to={callAddress(talk.id)} aria-current={isOpen ? 'page' : undefined} className={row(isOpen)}>
        <Avatar name={name} size={32} />
        <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
        <span className="text-xs text-green-text">{useTalkState()(talk).words}</span>
      </Link>
    </li>
  )
}

function CallRow({ call, isOpen }: { call: AnsweredCall; isOpen: boolean }) {
  const { t } = useTranslation('calls')
  const name = nameOfCaller(call)
  const { agent, person } = leaderOf(call.metadata)
  const isMissed = ['no_answer', 'no-answer', 'busy', 'canceled', 'declined'].includes(call.status ?? '')
  return (
    <li>
      <Link to={callAddress(call.id)} aria-current={isOpen ? 'page' : undefined} className={row(isOpen)}>
        <Avatar name={name} url={call.contact?.avatar_url} size={32} />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium">{name}</span>
          <span className="block truncate text-xs text-muted-foreground">{call.summary || call.company?.name}</span>
        </span>
        <span className="shrink-0 text-end text-xs text-muted-foreground">
          <span className="block">
            <Moment value={call.created_at} />
          </span>
          {isMissed ? (
            <span className="text-red-text">{t('figures.missed', 'Missed')}</span>
          ) : person ? (
            t('liveCall.taken', '{{name}} took over', { name: person })
          ) : (
            agent && (
              <span className="inline-flex items-center gap-1">
                <Sparkles size={12} className="text-purple-text" aria-hidden />
                {agent}
              </span>
            )
          )}
        </span>
      </Link>
    </li>
  )
}

function Numbers({ openId }: { openId: string | undefined }) {
  const { t } = useTranslation('calls')
  const workspaceId = useWorkspaceId()
  const numbers = useQuery(calledNumbersQuery(workspaceId))
  const { data: agents = [] } = useQuery(agentNamesQuery(workspaceId))
  return (
    <section aria-labelledby="called-numbers">
      <h2 id="called-numbers" className="flex items-center gap-2 px-4 pt-4 pb-2 text-xs text-muted-foreground">
        <span className="flex-1">{t('numbers.title', 'Numbers')}</span>
        <TextLink to="/customers/calls/numbers?search=1">{t('numbers.add', 'Add number')}</TextLink>
      </h2>
      <QueryView
        query={numbers}
        size="panel"
        empty={
          <p className="flex items-center gap-2 border-y px-4 py-3 text-sm text-muted-foreground">
            <PhoneCall size={16} aria-hidden />
            {t('settings.none', 'No phone numbers yet')}
          </p>
        }
      >
        {(all) => (
          <ul className="divide-y border-y">
            {all.map(({ id, phone_number, friendly_name, is_call_enabled, voice_agent_id }) => {
              const agent = is_call_enabled && agents.find((one) => one.id === voice_agent_id)?.name
              return (
                <li key={id}>
                  <Link
                    to={numberAddress(id)}
                    aria-current={id === openId ? 'page' : undefined}
                    className={row(id === openId)}
                  >
                    <span className="min-w-0 flex-1 truncate font-medium">
                      <bdi className="tnum">{formatPhoneForDisplay(phone_number)}</bdi>
                    </span>
                    <span className="truncate text-xs text-muted-foreground">
                      {agent ? t('ai.answers', '{{name}} answers', { name: agent }) : friendly_name}
                    </span>
                  </Link>
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </section>
  )
}

CallsPage.readFirst = ((queryClient, workspaceId) => {
  void queryClient.prefetchQuery(answeredCallsQuery(workspaceId))
}) satisfies Screen['readFirst']
