import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { addressOfMail } from '~/shared/mail/addressOfMail'
import { languageToBe, textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonText } from '~/packages/db/jsonObject'
import { localText } from '~/packages/db/textStore'
import { onHubChange, onHubJoin, type HubChange } from '~/shared/live/hubListeners'
import { showToast } from '~/shared/ui/showToast'
import { newMailQuery } from './newMailData'

/** What comes together is counted once. */
const rest = 300
/** The mail that any window has told of last. */
const toldKey = 'zorvex:told_mail'

/** A person wrote it, to somebody here, and it is new. */
const isLetter = ({ table, eventType, new: mail }: HubChange) =>
  table === 'mail_messages' &&
  eventType === 'INSERT' &&
  mail.folder === 'inbox' &&
  mail.focused === true &&
  mail.is_outbound !== true &&
  mail.is_read !== true

/** Keeps the number on Mail right, and says who has written. */
export function MailListener() {
  const { t } = useTranslation('comms')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()

  const tell = useEffectEvent(async ({ new: mail }: HubChange) => {
    const id = String(mail.id)
    const isInView = () => document.visibilityState !== 'visible' || pathname.startsWith('/intelligence/mail')
    if (isInView()) return
    const [{ ownMailboxesQuery }, { notificationPreferencesQuery }] = await Promise.all([
      import('~/shared/signatures/signaturesData'),
      import('~/packages/core/push/newsWishes'),
    ])
    const mailboxes = await queryClient.fetchQuery({ ...ownMailboxesQuery(workspaceId), staleTime: 60_000 })
    // Mail to a team is counted, but does not call everybody in it.
    const own = mailboxes.find((mailbox) => mailbox.id === mail.mailbox_id && mailbox.user_id === userId)
    if (!own) return
    const wishes = await queryClient.fetchQuery({ ...notificationPreferencesQuery(userId), staleTime: 60_000 })
    const isWanted = wishes.find(({ category }) => category === 'message')?.in_app !== false
    if (!isWanted || localText.get(toldKey) === id) return
    localText.set(toldKey, id)
    await textsHere(languageToBe(), 'comms')
    showToast({
      id: `mail ${id}`,
      kind: 'info',
      title: jsonText(mail.from_name) || jsonText(mail.from_address),
      text: jsonText(mail.subject) || t('noSubject', '(no subject)'),
      action: { label: t('mail.open', 'Open'), onClick: () => void navigate(addressOfMail(own.id, id)) },
    })
  })

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const count = () => {
      timer ??= setTimeout(() => {
        timer = undefined
        void queryClient.invalidateQueries({ queryKey: newMailQuery(workspaceId).queryKey })
      }, rest)
    }
    const stopHearing = onHubChange(workspaceId, (change) => {
      if (change.table !== 'mail_messages') return
      count()
      if (isLetter(change)) tell(change).catch(() => undefined)
    })
    const stopWaiting = onHubJoin(workspaceId, (changed) => changed.includes('mail_messages') && count())
    return () => {
      clearTimeout(timer)
      stopHearing()
      stopWaiting()
    }
  }, [workspaceId, queryClient])
  return null
}
