import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSigning, SigningLook } from '~/packages/core/signing/openedSigning'
import { CustomerFrame, mainOnGround } from '~/shared/sharing/CustomerFrame'
import { classes } from '~/shared/ui/classes'
import { StateFrame } from '~/shared/ui/StateFrame'

type Props = {
  opened: SigningLook & Pick<OpenedSigning, 'document' | 'sender'>
  icon: LucideIcon
  title: string
  text: string
  isGood?: boolean
}

/** Says what became of a document that nobody has to sign any more, and whom to ask. */
export function ClosedDocument({ opened, icon, title, text, isGood }: Props) {
  const { t } = useTranslation('signing')
  const { document, sender, workspace, color } = opened
  const tone = isGood ? 'bg-green-soft text-green-text' : 'bg-muted text-muted-foreground'
  return (
    <CustomerFrame {...{ title: document, workspace, color }} look={opened}>
      <main className={classes('flex flex-1 flex-col items-center justify-center px-4 py-12', mainOnGround)}>
        <StateFrame size="page" icon={icon} tone={tone} title={title} text={text} />
        <p className="max-w-100 text-center text-sm text-muted-foreground">
          <span className="block font-medium wrap-anywhere text-foreground">{document}</span>
          {sender.email && (
            <>
              {t('questions', 'Questions? Write to {{name}}:', { name: sender.name })}{' '}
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
