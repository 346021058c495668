/*
 * Offers mail to Catch up and draws nothing itself. The rows are thinned out to one for each
 * conversation, then turned into items with a reason, a priority and actions, and handed on
 * through useCatchUpOffer. The actions run the mutations of useMailSteps, which change the mail on
 * the server and have the cached mail read anew. When isDone is set, the rows are mail already
 * dealt with, and the one action left makes them unread again.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Check, Clock, Mail, Reply, Undo2 } from 'lucide-react'
import { use } from 'react'
import type { MailChanges } from '~/modules/mail/reading/mail'
import { changeMail } from '~/modules/mail/reading/mailData'
import { addressOfMail } from '~/shared/mail/addressOfMail'
import { beginAnswer } from '~/modules/mail/services/beginAnswer'
import { refreshMail } from '~/modules/mail/services/mailQueries'
import { restoreMail } from '~/modules/mail/services/restoreMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { wishIn } from '~/packages/core/mail/wishIn'
import { catchUpKey, useCatchUpRows, type CatchUp } from '~/shared/catchUp/catchUpData'
import { CatchUpOffers, useCatchUpOffer, type OfferedAction, type OfferedItem } from '~/shared/catchUp/catchUpOffers'
import { isPassive, scoreInboxItem } from '~/shared/catchUp/priority'
import { setCatchUpOpen } from '~/shared/nav/catchUpSheet'
import { showToast } from '~/shared/ui/showToast'
import { useNow } from '~/shared/ui/useNow'

type WaitingMail = CatchUp['mail'][number]

/** The next morning, when people are back at their mail. */
function tomorrowMorning(): string {
  const morning = new Date()
  // A day past the end of the month rolls over, and the hour is local: on 31 January this gives
  // 8:00 on 1 February, which toISOString then writes in UTC.
  morning.setDate(morning.getDate() + 1)
  morning.setHours(8, 0, 0, 0)
  return morning.toISOString()
}

/** What can be done with a mail without opening it. */
function useMailSteps() {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const refresh = () => {
    void queryClient.invalidateQueries({ queryKey: ['new-mail'] })
    return refreshMail(queryClient)
  }
  const { mutate: undo } = useMutation({
    mutationFn: restoreMail,
    // Runs after a failure, too. A mail that is brought back may belong in Catch up again, so
    // those rows are read anew as well.
    onSettled: () => {
      void queryClient.invalidateQueries({ queryKey: [catchUpKey] })
      return refresh()
    },
    meta: { failureTitle: t('notUndone', 'This could not be undone') },
  })
  const { mutateAsync: change } = useMutation({
    mutationFn: ({ id, changes }: { id: string; changes: MailChanges; told?: string }) => changeMail([id], changes),
    // The states are what changeMail found before the change, and undo hands them to restoreMail
    // as they are. A change without "told" shows no toast.
    onSuccess: (states, { told }) => {
      if (told) showToast({ title: told, action: { label: t('common:undo', 'Undo'), onClick: () => undo(states) } })
    },
    // Returns nothing, so whoever awaits the change doesn't wait for the refresh as well.
    onSettled: () => void refresh(),
    meta: { failureTitle: t('notChanged', 'Your email could not be changed') },
  })
  const { mutateAsync: answer } = useMutation({
    mutationFn: async (id: string) => {
      // The sheet closes after the answer has begun; if that fails, it stays open and the error
      // reaches the caller.
      await beginAnswer(queryClient, id)
      setCatchUpOpen(false)
    },
    meta: { failureTitle: t('notAnswered', 'The reply could not be started') },
  })
  return { change, answer }
}

/** A conversation once, by the newest of what is unread there. */
const conversationsIn = (mails: WaitingMail[]) => {
  // A Map keeps the last value set for a key, so going backwards leaves the mail that stands
  // first, which is the newest as long as the rows come newest first. With A and B in one thread
  // and C in another, the walk sets C, B, then A over B, and the filter keeps A and C. A mail
  // without a thread counts by its own id.
  const newest = new Map(mails.toReversed().map((mail) => [mail.thread_id ?? mail.id, mail.id]))
  return mails.filter(({ id, thread_id }) => newest.get(thread_id ?? id) === id)
}

/** Hands unread mail to Catch up, or what was read lately. */
export function MailInCatchUp() {
  const { t } = useTranslation('comms')
  const { isDone } = use(CatchUpOffers)
  const mails = useCatchUpRows('mail')
  const now = useNow().getTime()
  const { change, answer } = useMailSteps()

  const reasonOf = (
    { ai_category, ai_priority, wants_reply }: WaitingMail,
    wish: ReturnType<typeof wishIn>,
  ): string => {
    // The first match wins, so the order is a ranking: a newsletter that names a deadline is still
    // called a newsletter, and a deadline goes before mere urgency.
    if (ai_category === 'newsletter') return t('waits.newsletter', 'Newsletter')
    if (isPassive(ai_category)) return t('waits.notification', 'Sent by a program')
    if (wish.deadline) return t('waits.deadline', 'Names a deadline: {{when}}', { when: wish.deadline })
    if (wish.isPressing || ai_priority === 'high') return t('waits.pressing', 'Says that it is urgent')
    if (wish.asks) return t('waits.question', 'Asks you something')
    return wants_reply ? t('waits.reply', 'Waits for your reply') : t('waits.unread', 'Unread')
  }
  const actionsOf = ({ id, may_answer }: WaitingMail): OfferedAction[] => {
    if (isDone) {
      const run = () => change({ id, changes: { is_read: false } })
      return [{ icon: Undo2, label: t('essentials:catchUp.bringBack', 'Bring back'), run }]
    }
    const reply: OfferedAction = {
      icon: Reply,
      label: t('waits.answer', 'Reply'),
      // Marked as read only once the answer has begun. If that fails, the await throws and the
      // mail stays unread.
      run: async () => {
        await answer(id)
        await change({ id, changes: { is_read: true } })
      },
    }
    return [
      ...(may_answer ? [reply] : []),
      {
        icon: Clock,
        label: t('waits.tomorrow', 'Put off until tomorrow'),
        run: () =>
          change({
            id,
            changes: { snoozed_until: tomorrowMorning() },
            told: t('waits.putOff', 'Back in your inbox tomorrow morning'),
          }),
      },
      {
        icon: Check,
        label: t('essentials:catchUp.markDone', 'Mark as done'),
        shortcut: 'E',
        run: () => change({ id, changes: { is_read: true } }),
      },
    ]
  }
  const itemOf = (mail: WaitingMail): OfferedItem => {
    const { id, mailbox_id, subject, from_name, from_address, body_preview, received_at, ai_category } = mail
    // Looks at the subject and the preview alone; the body isn't loaded for this.
    const wish = wishIn(`${subject}. ${body_preview ?? ''}`)
    return {
      id,
      icon: Mail,
      tone: 'blue',
      sender: from_name || from_address || '',
      title: subject || t('noSubject', '(no subject)'),
      preview: body_preview ?? '',
      reason: isDone ? '' : reasonOf(mail, wish),
      priority: scoreInboxItem({
        directToMe: mail.is_direct,
        knownContact: mail.is_known,
        unread: true,
        aiPriority: mail.ai_priority,
        hasQuestionOrDeadline: wish.asks || wish.isPressing,
        needsReply: mail.wants_reply,
        ageMs: now - Date.parse(received_at),
        aiCategory: ai_category,
      }),
      isPassive: isPassive(ai_category),
      at: isDone ? mail.updated_at : received_at,
      href: addressOfMail(mailbox_id, id),
      actions: actionsOf(mail),
    }
  }
  // Absent rows are passed on as they are and not as an empty list, so that the two can be told
  // apart.
  useCatchUpOffer('mail', mails && conversationsIn(mails).map(itemOf))
  return null
}
