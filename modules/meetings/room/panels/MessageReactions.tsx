import { SmilePlus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { reactionEmojis } from '~/modules/meetings/room/reactionEmojis'

type Align = 'start' | 'end'

/** Appears beside the message that somebody points at. */
export function MessageReactionPicker({ onPick, align }: { onPick: (emoji: string) => void; align: Align }) {
  const { t } = useTranslation('meeting')
  const [isOpen, setOpen] = useState(false)
  const label = t('meeting.chatReact', 'React to message')
  return (
    <span
      className={classes(
        'opacity-0 group-focus-within/message:opacity-100 group-hover/message:opacity-100 pointer-coarse:opacity-100',
        isOpen && 'opacity-100',
      )}
    >
      <Popover
        label={label}
        side="top"
        align={align}
        onOpenChange={setOpen}
        trigger={<IconButton icon={SmilePlus} size="xs" label={label} />}
      >
        {(close) => (
          <span className="flex justify-between">
            {reactionEmojis.map((emoji) => (
              <button
                key={emoji}
                type="button"
                className="flex size-8 items-center justify-center rounded-sm text-lg hover:bg-hover"
                onClick={() => {
                  onPick(emoji)
                  close()
                }}
              >
                {emoji}
              </button>
            ))}
          </span>
        )}
      </Popover>
    </span>
  )
}

type ChipsProps = {
  reactions: Record<string, string[]>
  selfUserId: string
  onToggle: (emoji: string) => void
  align: Align
}

export function MessageReactionChips({ reactions, selfUserId, onToggle, align }: ChipsProps) {
  const { t } = useTranslation('meeting')
  const given = Object.entries(reactions).filter(([, people]) => people.length > 0)
  if (given.length === 0) return null
  return (
    <span className={classes('flex flex-wrap gap-1 pt-1', align === 'end' && 'justify-end')}>
      {given.map(([emoji, people]) => {
        const isOwn = people.includes(selfUserId)
        return (
          <button
            key={emoji}
            type="button"
            aria-pressed={isOwn}
            title={t('meeting.chatReactionCount', '{{count}} reacted with {{emoji}}', { count: people.length, emoji })}
            onClick={() => onToggle(emoji)}
            className={classes(
              'tnum inline-flex h-6 items-center gap-1 rounded-full border px-2 text-xs',
              isOwn
                ? 'border-primary/50 bg-primary-soft text-primary-text'
                : 'bg-card text-muted-foreground hover:bg-hover',
            )}
          >
            <span className="text-sm">{emoji}</span> {people.length}
          </button>
        )
      })}
    </span>
  )
}
