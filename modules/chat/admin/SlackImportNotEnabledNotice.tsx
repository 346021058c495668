/*
 * Draws a fixed notice that the import from Slack isn't enabled yet. It takes no props, loads
 * nothing and offers no action, so whoever renders it has to decide when it applies.
 */
import { Info } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What another chat holds can't be brought over yet. */
export function SlackImportNotEnabledNotice() {
  const { t } = useTranslation('chat')
  return (
    <p className="flex items-start gap-3 rounded-md bg-blue-soft px-4 py-3 text-sm text-blue-text">
      <Info size={16} className="mt-0.5 shrink-0" aria-hidden />
      <span>
        <b>{t('i18n.slackImportIsnTEnabledYet', "Slack import isn't enabled yet.")}</b>{' '}
        {t(
          'admin.integrations.slackNotEnabledBody',
          'It will appear as a one-click connect button as soon as the platform finishes provisioning the integration. Nothing for your team to configure.',
        )}
      </span>
    </p>
  )
}
