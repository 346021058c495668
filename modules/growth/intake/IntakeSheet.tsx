/*
 * Shows one intake mail with its sender, summary, confidence and full text, and offers the actions
 * that fit its status. The heading and details come straight from the `mail` prop, while the body
 * text is fetched by id and arrives later through `QueryView`. The actions go through
 * `useIntakeChanges`, whose promises answer true or false, and the sheet closes on true. A new
 * mail can be accepted or dismissed, a dismissed one accepted or taken back, and an accepted one
 * leads to its deal if it has one.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, Handshake, Mail, Sparkles } from 'lucide-react'
import { useNavigate } from 'react-router'
import { dealAddress } from '~/shared/customers/deal'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { addressOfMail } from '~/shared/mail/addressOfMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { chosenReasons, dismissReasons } from './intake'
import { IntakeConfidenceBadge } from './IntakeConfidenceBadge'
import { intakeTextQuery, type IntakeMail } from './intakeData'
import { useIntakeChanges } from './useIntakeChanges'
import { useIntakeWords } from './useIntakeWords'

/** A mail that may be a request, beside the list, with what can be made of it. */
export function IntakeSheet({ mail, onClose }: { mail: IntakeMail; onClose: () => void }) {
  const { t } = useTranslation('crm')
  const navigate = useNavigate()
  // Accepting, dismissing and taking back are drawn for people with this right. Opening the deal
  // or the mail does not depend on it.
  const { canEdit } = useCrmRights()
  const { accept, dismiss, takeBack } = useIntakeChanges()
  const words = useIntakeWords()
  // The rows of the list carry no `body_text`, so it is read here for the one mail that is open.
  // The answer is an array; if it is empty, `row?.body_text` draws an empty paragraph instead of
  // failing.
  const text = useQuery(intakeTextQuery(mail.id))
  // A failed change answers false and leaves the sheet open, so the person still has the mail in
  // front of them and can try again.
  const close = (isDone: boolean) => isDone && onClose()
  // Taken out as constants so that the checks for null still hold inside the click handlers;
  // TypeScript forgets a check on `mail.deal_id` once a callback begins.
  const { deal_id: dealId, message } = mail
  // The address below the name is drawn when there is a `from_name`. Without one, `words.sender`
  // already shows the address, and it would stand there twice.
  return (
    <Sheet
      title={words.subject(mail)}
      isModal={false}
      onClose={onClose}
      footer={
        <div className="flex w-full flex-wrap gap-2">
          {dealId && mail.status === 'accepted' && (
            <Button variant="primary" icon={Handshake} onClick={() => void navigate(dealAddress(dealId))}>
              {t('salesIntake.openDeal', 'Open deal')}
            </Button>
          )}
          {canEdit && mail.status !== 'accepted' && (
            <Button variant="primary" icon={Handshake} loading={false} onClick={() => accept(mail.id).then(close)}>
              {t('salesIntake.accept', 'Make a deal')}
            </Button>
          )}
          {canEdit && mail.status === 'new' && (
            <DropdownMenu
              trigger={<Button icon={ChevronDown}>{t('salesIntake.dismiss', 'Dismiss')}</Button>}
              entries={chosenReasons.map((reason) => ({
                label: t(dismissReasons[reason]!.key, dismissReasons[reason]!.english),
                // The promise can be dropped with `void` because `dismiss` turns a failure into
                // false and does not reject.
                onSelect: () => void dismiss(mail.id, reason).then(close),
              }))}
            />
          )}
          {canEdit && mail.status === 'dismissed' && (
            <Button loading={false} onClick={() => takeBack(mail.id).then(close)}>
              {t('salesIntake.takeBack', 'Take back')}
            </Button>
          )}
          {message && (
            <Button
              variant="ghost"
              icon={Mail}
              onClick={() => void navigate(addressOfMail(message.mailbox_id, message.id))}
            >
              {t('salesIntake.openMail', 'Open mail')}
            </Button>
          )}
        </div>
      }
    >
      <div className="p-4">
        <div className="flex items-center gap-3 border-b pb-4 text-sm">
          <Avatar name={words.sender(mail)} size={36} />
          <span className="min-w-0 flex-1">
            <span className="block truncate font-medium">{words.sender(mail)}</span>
            {mail.from_name && <bdi className="block truncate text-xs text-muted-foreground">{mail.from_address}</bdi>}
          </span>
          <span className="text-xs text-muted-foreground">
            <Moment value={mail.received_at} />
          </span>
        </div>
        {mail.status !== 'new' && (
          <p className="mt-4 text-sm font-medium">
            {mail.status === 'accepted'
              ? t('salesIntake.wasAccepted', 'A deal was made from it')
              : t('salesIntake.wasDismissed', 'It was dismissed')}
          </p>
        )}
        {mail.summary && (
          <div className="mt-4 flex gap-2 rounded-md bg-muted px-3 py-2.5 text-sm">
            <Sparkles size={16} className="mt-0.5 shrink-0 text-purple-text" aria-hidden />
            <span className="min-w-0 flex-1 wrap-anywhere">{mail.summary}</span>
          </div>
        )}
        <div className="mt-3">
          <IntakeConfidenceBadge value={mail.confidence} />
        </div>
        <QueryView query={text} size="panel">
          {([row]) => <p className="py-4 text-base wrap-anywhere whitespace-pre-wrap">{row?.body_text}</p>}
        </QueryView>
      </div>
    </Sheet>
  )
}
