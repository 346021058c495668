import { useEffect, useRef, useState } from 'react'
import { readGuest } from '~/modules/events/services/guest'
import { joinRoom, sayInRoom } from '~/modules/events/services/rooms'
import { reactionEmoji } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

export const reactionRoom = (eventId: string): string => `live-reactions-${eventId}`

/** Between two reactions of one guest, in milliseconds. */
const pause = 500

/** Sends an emoji to the big screen and all open pages of an event, one at a time. */
export function LiveReactionBar({ eventId }: { eventId: string }) {
  const { t } = useTranslation('social')
  const [isCooling, setCooling] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Held open, so that a tap is on the big screen at once.
  useEffect(() => joinRoom(reactionRoom(eventId), {}), [eventId])
  useEffect(() => () => clearTimeout(timer.current), [])
  const send = async (emoji: string) => {
    if (isCooling) return
    setCooling(true)
    try {
      await sayInRoom(reactionRoom(eventId), 'emoji-reaction', { emoji, guest_id: readGuest().id })
    } catch (error) {
      console.warn('A reaction was lost', error)
    } finally {
      timer.current = setTimeout(() => setCooling(false), pause)
    }
  }
  return (
    <fieldset
      aria-label={t('reactions', 'Reactions')}
      className={classes(
        'flex min-w-0 items-center transition-opacity duration-base sm:gap-1',
        isCooling && 'opacity-50',
      )}
    >
      {reactionEmoji.map((emoji, place) => (
        <button
          key={emoji}
          type="button"
          disabled={isCooling}
          aria-label={t('sendReaction', 'Send {{emoji}}', { emoji })}
          onClick={() => void send(emoji)}
          className={classes(
            'size-12 rounded-md text-2xl transition-transform duration-fast active:scale-85',
            place > 3 && 'max-sm:hidden',
          )}
        >
          {emoji}
        </button>
      ))}
    </fieldset>
  )
}
