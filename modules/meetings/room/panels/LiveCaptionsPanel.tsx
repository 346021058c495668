import { Captions, Mic, MicOff } from 'lucide-react'
import { memo, useEffect, useRef } from 'react'
import { useCall } from '~/modules/meetings/services/call/callState'
import { SpeakingAvatar } from '~/modules/meetings/services/tiles/SpeakingAvatar'
import { type Caption, useCaption, useCaptionIds } from '~/modules/meetings/services/words/captions'
import { canListen } from '~/modules/meetings/services/words/speechFeed'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { RoomPanel } from './RoomPanel'

/** What each one says, under their name. */
export function LiveCaptionsPanel({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const { t } = useTranslation('meeting')
  const ids = useCaptionIds()
  const hasSpeech = useCall((call) => call.hasSpeech) && canListen()
  const list = useRef<HTMLOListElement>(null)
  const isAtEnd = useRef(true)
  useEffect(() => {
    if (isAtEnd.current) list.current?.scrollTo({ top: list.current.scrollHeight })
  }, [ids])
  return (
    <RoomPanel title={t('meetingCaptions.title', 'Live captions')} {...{ isOpen, onClose }}>
      {!hasSpeech && (
        <p className="mx-4 mb-3 rounded-md bg-card px-3 py-2 text-sm text-muted-foreground">
          <span className="block font-medium text-foreground">
            {t('meetingCaptions.missing', 'Captions are not connected')}
          </span>
          {t(
            'meetingCaptions.missingText',
            'Your words cannot be written down: this copy has no speech service, and your browser has none that works.',
          )}
        </p>
      )}
      {ids.length === 0 && hasSpeech ? (
        <EmptyState
          size="panel"
          icon={Captions}
          title={t('meetingCaptions.none', 'Nobody has spoken yet')}
          text={t('meetingCaptions.use', 'What people say appears here while they speak')}
        />
      ) : (
        <ol
          ref={list}
          aria-live="off"
          className="min-h-0 flex-1 overflow-y-auto px-4 pb-4"
          onScroll={({ currentTarget: { scrollTop, scrollHeight, clientHeight } }) => {
            isAtEnd.current = scrollHeight - scrollTop - clientHeight < 60
          }}
        >
          {ids.map((id) => (
            <Line key={id} id={id} />
          ))}
        </ol>
      )}
    </RoomPanel>
  )
}

/** Draws anew when its own words change. */
const Line = memo(function Line({ id }: { id: string }) {
  const caption = useCaption(id)
  const isSelf = useCall((call) => call.own.id === caption?.personId)
  const isSpeaking = useCall((call) => call.speaking.has(caption?.personId ?? ''))
  const isMuted = useCall(
    ({ own, peers }) => [own, ...peers].find((one) => one.id === caption?.personId)?.isMuted ?? false,
  )
  if (!caption) return null
  return <CaptionLine line={caption} isSelf={isSelf} interim={!caption.isFinal} participant={{ isSpeaking, isMuted }} />
})

type Props = {
  line: Caption
  isSelf: boolean
  participant: { isSpeaking: boolean; isMuted: boolean }
  /** Its words may still change. */
  interim: boolean
}

export function CaptionLine({ line: { name, text }, isSelf, participant: { isSpeaking, isMuted }, interim }: Props) {
  const { t } = useTranslation('meeting')
  const Icon = isMuted ? MicOff : Mic
  return (
    <li className={classes('flex gap-3 py-2', interim && 'opacity-60')}>
      <SpeakingAvatar displayName={name || '?'} isSpeaking={isSpeaking} isMuted={false} />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5 text-xs text-muted-foreground">
          <span className="truncate font-medium">{isSelf ? t('you', 'You') : name}</span>
          <Icon size={12} className={classes('shrink-0', isSpeaking && !isMuted && 'text-green-text')} aria-hidden />
        </span>
        <span className="block text-sm wrap-anywhere">{text}</span>
      </span>
    </li>
  )
}
