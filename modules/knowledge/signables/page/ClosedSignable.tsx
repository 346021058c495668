import { Ban, CircleCheck, CircleX, Hourglass, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSignable, SignableState } from '~/packages/core/signing/openedSignable'
import { CustomerFrame, mainOnGround } from '~/shared/sharing/CustomerFrame'
import { classes } from '~/shared/ui/classes'
import { StateFrame } from '~/shared/ui/StateFrame'

/** Says that the document is signed, or why there is nothing to sign, and whom to ask. */
export function ClosedSignable({ opened }: { opened: OpenedSignable }) {
  const { t } = useTranslation('signing')
  const { state, document: title, sender, recipient, workspace, color, completion } = opened
  const { name } = sender
  const reasons: Partial<Record<SignableState, [icon: LucideIcon, title: string, text: string]>> = {
    signed: [
      CircleCheck,
      t('youSigned', 'You have signed'),
      completion || t('signLinkSign.copySent', 'Your copy goes to {{email}}.', { email: recipient.email }),
    ],
    cancelled: [
      Ban,
      t('voided', 'This document was taken back'),
      t('voidedText', '{{name}} has recalled it. There is nothing left to sign.', { name }),
    ],
    expired: [
      Hourglass,
      t('expired', 'The time to sign is over'),
      t('expiredText', '{{name}} can send it to you again.', { name }),
    ],
    declined: [
      CircleX,
      t('signable.declined', 'You have declined this document'),
      t('signable.declinedText', '{{name}} has got your reason.', { name }),
    ],
  }
  const [icon, reason, text] = reasons[state] ?? reasons.cancelled!
  const tone = state === 'signed' ? 'bg-green-soft text-green-text' : 'bg-muted text-muted-foreground'
  return (
    <CustomerFrame {...{ title, workspace, color }} look={opened}>
      <main className={classes('flex flex-1 flex-col items-center justify-center px-4 py-12', mainOnGround)}>
        <StateFrame size="page" icon={icon} tone={tone} title={reason} text={text} />
        <p className="max-w-100 text-center text-sm text-muted-foreground">
          <span className="block font-medium wrap-anywhere text-foreground">{title}</span>
          {sender.email && (
            <>
              {t('questions', 'Questions? Write to {{name}}:', { name })}{' '}
              <a href={`mailto:${sender.email}`} className="font-medium wrap-anywhere text-foreground hover:underline">
                {sender.email}
              </a>
            </>
          )}
        </p>
      </main>
    </CustomerFrame>
  )
}
