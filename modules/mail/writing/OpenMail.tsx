import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { askedMail, type AskedMail } from '~/modules/mail/services/writeMail'
import { splitSignature } from '~/packages/core/mail/signatureBlock'
import { callFunction } from '~/packages/db/callFunction'
import { htmlToText } from '~/shared/markup/htmlToText'
import { ownMailboxesQuery } from '~/shared/signatures/signaturesData'
import { useMailSignature } from '~/shared/signatures/useMailSignature'
import { showToast } from '~/shared/ui/showToast'
import type { ComposedMail } from '~/shared/writing/composer/composedMail'
import { EmailComposer } from '~/shared/writing/EmailComposer'
import { closeMail, forgetMail, keepMail, keptMail, placeOf, type KeptMail } from './keptMails'
import { polishText } from './polishText'
import { FromRow } from './FromRow'
import { NoMailbox } from './NoMailbox'
import { useMailContacts } from './useMailContacts'

const polish = { modes: ['edit' as const], run: polishText }

/** The mail that is being written, with all that sending it needs. */
export function OpenMail({ asked }: { asked: AskedMail }) {
  const { t } = useTranslation('writing')
  const queryClient = useQueryClient()
  const { workspaceId, contactId, dealId, to = '', name, subject = '' } = asked
  const [kept] = useState(() => keptMail(asked))
  const { data: mailboxes } = useQuery(ownMailboxesQuery(workspaceId))
  const [chosenId, setChosenId] = useState(kept?.mailboxId)
  const mailbox = mailboxes?.find(({ id }) => id === chosenId) ?? mailboxes?.[0]
  const signature = useMailSignature(workspaceId, mailbox)
  const people = useMailContacts(workspaceId)
  /** The same mail tried again is the same request. */
  const request = useRef({ id: '', mail: '' })
  const written = useRef<KeptMail>(undefined)

  // Closed, or another one was begun: what was written stays, and is one click away.
  const tellKept = useEffectEvent(() => {
    const next = askedMail.get()
    if (!keptMail(asked) || (next && placeOf(next) === placeOf(asked))) return
    showToast({
      kind: 'info',
      title: t('composer.kept', 'Your email is kept'),
      action: { label: t('composer.reopen', 'Open'), onClick: () => askedMail.set(asked) },
    })
  })
  useEffect(() => () => tellKept(), [])

  const keep = (next: ComposedMail & { mailboxId?: string }) => {
    // The signature is put together anew when the mail is opened again; only that it was removed is kept.
    const isSigned = splitSignature(next.bodyHtml).signature !== ''
    const mail = { ...next, isUnsigned: !isSigned && (signature.html ? true : kept?.isUnsigned) }
    written.current = mail
    const hasWords = htmlToText(splitSignature(mail.bodyHtml).body) !== ''
    const isTouched = mail.subject !== subject || mail.to.join() !== to || mail.cc.length + mail.bcc.length > 0
    if (hasWords || isTouched) keepMail(asked, mail)
    else forgetMail(asked)
  }
  const end = () => {
    forgetMail(asked)
    askedMail.set(undefined)
  }
  const discard = () => {
    const mail = written.current
    end()
    showToast({
      title: t('composer.discarded', 'Email discarded'),
      action: {
        label: t('common:undo', 'Undo'),
        onClick: () => {
          if (mail) keepMail(asked, mail)
          askedMail.set(asked)
        },
      },
    })
  }
  const send = async (mail: ComposedMail) => {
    const content = JSON.stringify([mail, mailbox?.id])
    if (request.current.mail !== content) request.current = { id: crypto.randomUUID(), mail: content }
    await callFunction('mail-send', {
      ...mail,
      workspaceId,
      mailboxId: mailbox?.id,
      requestId: request.current.id,
      bodyText: htmlToText(splitSignature(mail.bodyHtml).body),
      replyTo: signature.replyTo,
      record: { contactId, dealId },
    })
    end()
    showToast({ title: t('composer.emailSent', 'Email sent') })
    await queryClient.invalidateQueries({ queryKey: ['crm-activities'] })
  }
  return (
    <EmailComposer
      open
      onClose={() => {
        closeMail()
        askedMail.set(undefined)
      }}
      contacts={name ? [{ email: to, name }, ...people.contacts] : people.contacts}
      onSearch={people.search}
      defaultTo={kept?.to.join() ?? to}
      defaultCc={kept?.cc.join()}
      defaultBcc={kept?.bcc.join()}
      defaultSubject={kept?.subject ?? subject}
      defaultBody={kept && splitSignature(kept.bodyHtml).body}
      signature={kept?.isUnsigned ? undefined : signature.html}
      onRealSend={mailbox && send}
      aiAssist={polish}
      onChange={(mail) => keep({ ...mail, mailboxId: chosenId })}
      onDiscard={discard}
      from={
        mailboxes &&
        mailboxes.length > 1 && (
          <FromRow
            mailboxes={mailboxes}
            value={mailbox?.id}
            onChange={(mailboxId) => {
              setChosenId(mailboxId)
              if (written.current) keep({ ...written.current, mailboxId })
            }}
          />
        )
      }
      note={mailboxes?.length === 0 && <NoMailbox />}
    />
  )
}
