/*
 * Decides which message is open next and when an open one counts as read. The position of the open
 * message in the rows is the base: stepping goes to its neighbour, while moving or deleting first
 * picks a message that stays and only then runs the action. Two separate hooks work beside this:
 * one loads the next message into the query cache ahead of time, the other marks the open message
 * read after a delay, going by what that cache holds.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { conversationQuery, messagesOf, type Conversation } from '~/modules/mail/services/conversation'
import type { MailRow } from './mail'
import { bodyQuery } from './mailData'
import type { MailActions } from './useMailActions'
import type { MailPlace } from './useMailPlace'

const untilRead = 1000

type Options = {
  rows: MailRow[]
  conversation: Conversation | null | undefined
  place: MailPlace
  actions: MailActions
}

/** From message to message: to the next one, or there because the open one leaves the list. */
export function useMailSteps({ rows, conversation, place: { messageId, go }, actions }: Options) {
  const { t } = useTranslation('comms')
  const isMobile = useIsMobile()
  // This is -1 when nothing is open or the open message is not among the rows. Then a step forward
  // lands on the first row, and a step back finds none.
  const at = rows.findIndex(({ id }) => id === messageId)
  // A message opened from outside the list has no row, so its conversation stands in and its
  // folder is still known.
  const opened = rows[at] ?? conversation
  const step = (by: 1 | -1) => {
    const next = rows[at + by]
    // A draft is not opened by stepping: if the neighbour is one, the step ends here and does not
    // look further.
    if (!next || next.is_draft) return
    go({ message: next.id }, messageId !== undefined)
    // The scroll waits for the next frame, and 'nearest' leaves the list alone if the row is in
    // view already.
    requestAnimationFrame(() =>
      document.querySelector(`[data-mail="${next.id}"]`)?.scrollIntoView({ block: 'nearest' }),
    )
  }
  /** With the open message goes the reader to the next one. */
  const leave = (ids: string[]) => {
    if (!messageId || !ids.includes(messageId)) return
    const stays = (row: MailRow) => !ids.includes(row.id) && !row.is_draft
    // The first row below that stays wins, else the closest one above. With rows a, b, c and b
    // open, taking away b leads to c, and taking away b and c leads to a. On a phone no message
    // follows, so the open one is just closed. Math.max keeps an index of -1 from cutting the list
    // from its end.
    const next = isMobile
      ? undefined
      : (rows.slice(at + 1).find(stays) ?? rows.slice(0, Math.max(0, at)).findLast(stays))
    go({ message: next?.id }, true)
  }
  const move = (run: (ids: string[]) => void) => {
    // What is scheduled has to be called off first.
    if (!messageId || opened?.folder === 'scheduled') return
    // The neighbour is chosen while the rows still hold the message, before the action can change
    // them.
    leave([messageId])
    run([messageId])
  }
  const deleteForGood = async () => {
    if (!messageId) return
    const isMeant = await askToConfirm({
      title: t('deleteForGood', 'Delete this message for good?'),
      text: t('deleteForGoodText', 'It cannot be brought back.'),
      action: t('common:delete', 'Delete'),
    })
    if (!isMeant) return
    leave([messageId])
    actions.purge({ folder: 'trash', ids: [messageId] })
  }
  const remove = () => (opened?.folder === 'trash' ? void deleteForGood() : move(actions.bin))
  return { at, opened, step, leave, move, remove }
}

/** Whoever goes through their mail finds the next one there. */
export function useReadAhead(messageId: string | undefined, nextId: string | undefined) {
  const queryClient = useQueryClient()
  // Without an open message nothing is loaded ahead, even if a next one is known.
  const wantedId = messageId && nextId
  useEffect(() => {
    if (!wantedId) return
    void queryClient.prefetchQuery(conversationQuery(wantedId))
    void queryClient.prefetchQuery(bodyQuery(wantedId))
  }, [wantedId, queryClient])
}

/** Only who stays with a message has read it; marked unread again, it stays so. */
export function useReadMark(messageId: string | undefined, actions: MailActions) {
  const queryClient = useQueryClient()
  // As an effect event it sees the latest actions without being a dependency, so a new actions
  // object does not start the wait again.
  const markRead = useEffectEvent(() => {
    // This reads the cache without subscribing to it or fetching. If the conversation is not there
    // when the time is up, nothing is marked.
    const known = messageId && queryClient.getQueryData<Conversation>(conversationQuery(messageId).queryKey)
    if (known && messagesOf(known).messages.some(({ is_read }) => !is_read)) actions.read([messageId], true)
  })
  useEffect(() => {
    if (!messageId) return
    // The timer starts once for each opened message, and leaving sooner clears it. That is why a
    // message marked unread later is not marked read again while it stays open.
    const timer = setTimeout(markRead, untilRead)
    return () => clearTimeout(timer)
  }, [messageId])
}
