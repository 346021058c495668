import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Player, usePlayer } from '~/shared/recording/player'
import { showToast } from '~/shared/ui/showToast'
import { usePersistedState } from '~/shared/ui/usePersistedState'

/** What somebody has written, before it is stored. */
export type Draft = { id: string; text: string; emoji: string | null; timestamp_seconds: number | null }

const nothing: { text: string; at?: number } = { text: '' }

/**
 * The form below a film, whose words outlive a reload. The moment follows the player until somebody types. A comment that could
 * not be stored comes back into the field, before what was typed since. `mayPost` can ask for something else first.
 */
export function useCommentForm(
  player: Player,
  filmId: string,
  post: (draft: Draft) => Promise<unknown>,
  mayPost = () => true,
) {
  const { t } = useTranslation('social')
  const now = usePlayer(player, () => Math.floor(player.time()))
  const [{ text, at: held }, write, forget] = usePersistedState(`zorvex:comment:${useUserId()}:film:${filmId}`, nothing)
  const [emoji, setEmoji] = useState<string | null>(null)
  const [hasTime, setHasTime] = useState(true)
  const [sending, setSending] = useState<Draft>()
  const at = held ?? now
  return {
    text,
    emoji,
    setEmoji,
    sending,
    /** Null once it was taken off. */
    at: hasTime ? at : null,
    toggleTime: () => setHasTime(!hasTime),
    type(next: string) {
      write(next.trim() ? { text: next, at } : { text: next })
    },
    async send() {
      if (!text.trim() || sending || !mayPost()) return
      const draft = { id: crypto.randomUUID(), text, emoji, timestamp_seconds: hasTime ? at : null }
      setSending(draft)
      forget()
      setEmoji(null)
      try {
        await post(draft)
      } catch (error) {
        console.warn('[recordings] A comment was not stored:', error)
        write((since) => ({
          text: since.text.trim() ? `${draft.text}\n${since.text}` : draft.text,
          at: draft.timestamp_seconds ?? undefined,
        }))
        setEmoji((since) => since ?? draft.emoji)
        showToast({
          kind: 'error',
          title: t('recordingComments.postFailed', "Couldn't post your comment. Please try again."),
        })
      } finally {
        setSending(undefined)
      }
    },
  }
}

export type CommentFormState = ReturnType<typeof useCommentForm>
