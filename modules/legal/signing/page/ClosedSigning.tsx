import { Ban, CircleX, Hourglass, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSigning, SigningState } from '~/packages/core/signing/openedSigning'
import { CustomerFrame, mainOnGround } from '~/shared/sharing/CustomerFrame'
import { classes } from '~/shared/ui/classes'
import { StateFrame } from '~/shared/ui/StateFrame'

/** Says why there is nothing to sign, and whom to ask. */
export function ClosedSigning({ signing }: { signing: OpenedSigning }) {
  const { t } = useTranslation('signing')
  const { state, document: title, sender, signer, workspace, color } = signing
  const name = sender.name
  const reasons: Partial<Record<SigningState, [icon: LucideIcon, title: string, text: string]>> = {
    voided: [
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
      t('declined', 'This document was declined'),
      t('declinedText', 'It is closed for everybody who was asked to sign it.'),
    ],
    waiting: signer.isCopy
      ? [
          Hourglass,
          t('notYet', 'Not everybody has signed yet'),
          t('copyText', 'You get a mail with your copy when all have.'),
        ]
      : [
          Hourglass,
          t('notYourTurn', 'It is not your turn yet'),
          t('notYourTurnText', 'You get a mail when the people before you have signed.'),
        ],
  }
  const [icon, reason, text] = reasons[state] ?? reasons.voided!
  return (
    <CustomerFrame {...{ title, workspace, color }} look={signing}>
      <main className={classes('flex flex-1 flex-col items-center justify-center px-4 py-12', mainOnGround)}>
        <StateFrame size="page" icon={icon} tone="bg-muted text-muted-foreground" title={reason} text={text} />
        <p className="max-w-100 text-center text-sm text-muted-foreground">
          <span className="block font-medium text-foreground wrap-anywhere">{title}</span>
          {sender.email && (
            <>
              {t('questions', 'Questions? Write to {{name}}:', { name })}{' '}
              <a href={`mailto:${sender.email}`} className="font-medium text-foreground hover:underline">
                {sender.email}
              </a>
            </>
          )}
        </p>
      </main>
    </CustomerFrame>
  )
}
