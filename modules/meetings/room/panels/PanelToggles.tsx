import { colon } from '~/packages/core/languages/colon'
import { Captions, type LucideIcon, MessageSquare, Sparkles, Users } from 'lucide-react'
import { useCallChat } from '~/modules/meetings/services/call/callChat'
import { areWordsWanted, useCall } from '~/modules/meetings/services/call/callState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'

export type RoomPanelName = 'captions' | 'ai' | 'people' | 'chat'

type Props = { open: RoomPanelName | undefined; onToggle: (panel: RoomPanelName) => void }

/** In the head of the room: one panel at a time, and what is new in those that are closed. */
export function PanelToggles({ open, onToggle }: Props) {
  const { t } = useTranslation('meeting')
  const isGuest = useCall((call) => call.isGuest)
  const count = useCall((call) => call.peers.length + 1)
  const waiting = useCall((call) => call.people.filter(({ state }) => state === 'waiting').length)
  const isWrittenDown = useCall(areWordsWanted)
  const unread = useCallChat((chat) => chat.unread)
  const toggle = (name: RoomPanelName) => ({ isOpen: open === name, onClick: () => onToggle(name) })
  return (
    <>
      <Toggle
        icon={Captions}
        label={t('meetingCaptions.title', 'Live captions')}
        // Everybody may know that their words are written down.
        hint={isWrittenDown ? t('meetingCaptions.on', 'What is said is being written down') : undefined}
        {...toggle('captions')}
      />
      {!isGuest && <Toggle icon={Sparkles} label={t('meetingAI.title', 'AI Smart')} {...toggle('ai')} />}
      <Toggle icon={MessageSquare} label={t('meeting.chatTitle', 'Meeting chat')} news={unread} {...toggle('chat')} />
      <Toggle
        icon={Users}
        label={t('meetingParticipants.title', 'Participants')}
        count={count}
        news={waiting}
        {...toggle('people')}
      />
    </>
  )
}

type ToggleProps = {
  icon: LucideIcon
  label: string
  hint?: string
  count?: number
  news?: number
  isOpen: boolean
  onClick: () => void
}

function Toggle({ icon: Icon, label, hint, count, news = 0, isOpen, onClick }: ToggleProps) {
  return (
    <Tooltip text={hint ?? label}>
      <button
        type="button"
        aria-label={count === undefined ? label : `${label}${colon()}${count}`}
        aria-pressed={isOpen}
        onClick={onClick}
        className={classes(
          'touch-target relative inline-flex h-8 min-w-8 shrink-0 items-center justify-center gap-1.5 rounded-md px-2 text-sm font-medium',
          isOpen ? 'bg-primary-soft text-primary-text' : 'text-muted-foreground hover:bg-hover hover:text-foreground',
        )}
      >
        <Icon size={18} aria-hidden />
        {hint && <span className="absolute end-1 top-1 size-1.5 rounded-full bg-green" aria-hidden />}
        {count !== undefined && <span className="tnum">{count}</span>}
        {news > 0 && !isOpen && (
          <span className="tnum flex h-5 min-w-5 items-center justify-center rounded-full bg-amber px-1 text-xs font-semibold text-frame">
            {news}
          </span>
        )}
      </button>
    </Tooltip>
  )
}
