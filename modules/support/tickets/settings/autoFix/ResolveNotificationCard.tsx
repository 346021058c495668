import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fixNotice } from '~/packages/core/customers/fixNotice'
import { text } from '~/packages/core/text'
import { FormSection } from '~/shared/ui/FormSection'
import { MarkedText } from '~/shared/ui/MarkedText'

const when = text(
  'support:autoFix.noticeText',
  'When Ciralo sends <code>fix.released</code>, the ticket is marked Resolved and the customer is notified with this message.',
)
const template = text(
  'support:autoFix.template',
  'Edit the template in <b>Settings → Email → Templates</b> (coming soon — for now the platform default is used).',
)

/** What customers hear when their error is fixed. */
export function ResolveNotificationCard() {
  const { t } = useTranslation('support')
  return (
    <FormSection columns={1} title={t('autoFix.notice', 'Customer notification on resolve')}>
      <p className="text-sm text-muted-foreground">
        <MarkedText text={t(when.key, when.english)} marks={{ code: <code className="text-xs" /> }} />
      </p>
      <blockquote className="rounded-lg border bg-card p-4 text-sm whitespace-pre-line">
        {t(fixNotice.key, fixNotice.english)}
      </blockquote>
      <p className="text-xs text-muted-foreground">
        <MarkedText text={t(template.key, template.english)} marks={{ b: <b /> }} />
      </p>
    </FormSection>
  )
}
