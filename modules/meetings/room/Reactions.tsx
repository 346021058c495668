import { SmilePlus } from 'lucide-react'
import { useRef, useState } from 'react'
import { type Reaction, useCall } from '~/modules/meetings/services/call/callState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CallButton } from '~/modules/meetings/services/call/CallButton'
import { reactionEmojis } from './reactionEmojis'
import './reactions.css'

const focusFirst = (button: HTMLButtonElement | null) => button?.focus()

/** Above the button, or on phones above all of them. */
export const ReactionRow = ({ onReact }: { onReact: (emoji: string) => void }) => (
  <div className="absolute bottom-full left-1/2 z-dock mb-3 flex -translate-x-1/2 gap-1 rounded-lg bg-muted p-1.5 shadow-md">
    {reactionEmojis.map((emoji, index) => (
      <button
        key={emoji}
        // Whoever opens the row by keyboard stands in it.
        ref={index === 0 ? focusFirst : undefined}
        type="button"
        className="flex size-10 items-center justify-center rounded-md text-xl hover:bg-raised pointer-coarse:size-12"
        onClick={() => onReact(emoji)}
      >
        {emoji}
      </button>
    ))}
  </div>
)

/** One click sends a reaction to everybody's screen. */
export function ReactionPicker({ onReact }: { onReact: (emoji: string) => void }) {
  const { t } = useTranslation('meeting')
  const [isOpen, setOpen] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  const close = () => {
    setOpen(false)
    button.current?.focus()
  }
  return (
    <div
      role="presentation"
      className="relative"
      onBlur={({ currentTarget, relatedTarget }) => !currentTarget.contains(relatedTarget) && setOpen(false)}
      onKeyDown={({ key }) => key === 'Escape' && close()}
    >
      {isOpen && (
        <ReactionRow
          onReact={(emoji) => {
            onReact(emoji)
            close()
          }}
        />
      )}
      <CallButton
        ref={button}
        icon={SmilePlus}
        state={isOpen ? 'active' : undefined}
        aria-expanded={isOpen}
        label={t('meetingEmoji.sendReaction', 'Send a reaction')}
        onClick={() => setOpen(!isOpen)}
      />
    </div>
  )
}

export function FloatingReactions() {
  const reactions = useCall((call) => call.reactions)
  if (reactions.length === 0) return null
  return (
    <div aria-hidden className="pointer-events-none fixed inset-0 z-dock overflow-hidden">
      {reactions.map((reaction) => (
        <Floating key={reaction.id} {...reaction} />
      ))}
    </div>
  )
}

const Floating = ({ emoji, senderName, x }: Reaction) => (
  <span
    className="floating-reaction absolute bottom-24 flex flex-col items-center gap-1"
    style={{ insetInlineStart: `${x}%` }}
  >
    <span className="text-3xl">{emoji}</span>
    <span className="max-w-32 truncate rounded-sm bg-frame/80 px-1.5 text-xs">{senderName}</span>
  </span>
)
