import { MessageSquareText, MessagesSquare, Phone, TriangleAlert, X, type LucideIcon } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tooltip } from '~/shared/ui/Tooltip'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { useNow } from '~/shared/ui/useNow'
import type { LiveTalk, TalkKind } from '~/shared/talks/liveTalks'
import { useLiveCommsFeed } from '~/shared/talks/useLiveCommsFeed'
import { useTalkState } from '~/shared/talks/useTalkState'

const activityKindIcon: Record<TalkKind, { icon: LucideIcon; tone: Tone }> = {
  call: { icon: Phone, tone: 'green' },
  sms: { icon: MessageSquareText, tone: 'blue' },
  chat: { icon: MessagesSquare, tone: 'purple' },
}

/** The chats, calls and texts with customers that go on right now. Who waits for a person stands first. */
export function LiveTalks() {
  const { t } = useTranslation('bots')
  const { query, talks = [], hide } = useLiveCommsFeed()
  return (
    <Card title={t('liveNow', 'Live now')} count={talks.length || undefined}>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('liveNowFailed', 'The live conversations could not be loaded')}
      >
        {() =>
          talks.length === 0 ? (
            <p className="flex items-center gap-2 border-t px-4 py-4 text-sm text-muted-foreground">
              <MessagesSquare size={16} aria-hidden />
              {t('nobodyLive', 'No customer is chatting, calling or texting right now')}
            </p>
          ) : (
            <ul className="divide-y border-t">
              {talks.map((talk) => (
                <Talk key={talk.id} talk={talk} onHide={() => hide(talk.id)} />
              ))}
            </ul>
          )
        }
      </QueryView>
    </Card>
  )
}

const longTalk = 2 * 3600_000

function Talk({ talk, onHide }: { talk: LiveTalk; onHide: () => void }) {
  const { t } = useTranslation('bots')
  const { kind, lastWords, begunAt, lastAt, href } = talk
  const { icon: Icon, tone: kindTone } = activityKindIcon[kind]
  const { tone, words } = useTalkState()(talk)
  const isLong = useNow().getTime() - Date.parse(begunAt) > longTalk
  const badge = <StatusBadge status="open" variant={tone} label={words} />
  const kinds = { call: t('kind.call', 'Call'), sms: t('kind.sms', 'SMS'), chat: t('kind.chat', 'Chat') }
  return (
    <li className="group/talk relative flex items-center gap-3 px-4 py-3 text-sm last:rounded-b-lg hover:bg-hover">
      <span className={`flex size-7 shrink-0 items-center justify-center rounded-md ${toneClasses[kindTone].soft}`}>
        <Icon size={14} aria-label={kinds[kind]} />
      </span>
      <span className="min-w-0 flex-1">
        <Link to={href} className="ring-inset-focus block truncate font-medium after:absolute after:inset-0">
          {talk.name || t('visitor', 'Visitor')}
        </Link>
        <span className="block truncate-name text-xs text-muted-foreground">{lastWords ?? kinds[kind]}</span>
        <span className="mt-1 block sm:hidden">{badge}</span>
      </span>
      {isLong && (
        <Tooltip text={t('isLong', 'Started more than two hours ago')}>
          <span className="relative text-amber-text">
            <TriangleAlert size={14} aria-label={t('isLong', 'Started more than two hours ago')} />
          </span>
        </Tooltip>
      )}
      <span className="text-xs text-muted-foreground">
        <Moment value={lastAt} />
      </span>
      <span className="max-sm:hidden">{badge}</span>
      <span className="relative opacity-0 group-hover/talk:opacity-100 focus-within:opacity-100 pointer-coarse:opacity-100">
        <IconButton icon={X} size="sm" label={t('hide', 'Hide here')} onClick={onHide} />
      </span>
    </li>
  )
}
