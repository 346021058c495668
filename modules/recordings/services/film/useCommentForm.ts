import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Player, usePlayer } from '~/shared/recording/player'
import { showToast } from '~/shared/ui/showToast'

/** What somebody has written, before it is stored. */
export type Draft = { id: string; text: string; emoji: string | null; timestamp_seconds: number | null }

/**
 * The form below a film. The moment follows the player until somebody types. A comment that could not be stored comes back into
 * the field, before what was typed since. `mayPost` can ask for something else first.
 */
export function useCommentForm(player: Player, post: (draft: Draft) => Promise<unknown>, mayPost = () => true) {
  const { t } = useTranslation('social')
  const now = usePlayer(player, () => Math.floor(player.time()))
  const [text, setText] = useState('')
  const [emoji, setEmoji] = useState<string | null>(null)
  const [hasTime, setHasTime] = useState(true)
  const [held, setHeld] = useState<number>()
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
      setHeld(next.trim() ? at : undefined)
      setText(next)
    },
    async send() {
      if (!text.trim() || sending || !mayPost()) return
      const draft = { id: crypto.randomUUID(), text, emoji, timestamp_seconds: hasTime ? at : null }
      setSending(draft)
      setText('')
      setEmoji(null)
      setHeld(undefined)
      try {
        await post(draft)
      } catch (error) {
        console.warn('[recordings] A comment was not stored:', error)
        setText((since) => (since.trim() ? `${draft.text}\n${since}` : draft.text))
        setEmoji((since) => since ?? draft.emoji)
        setHeld(draft.timestamp_seconds ?? undefined)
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
