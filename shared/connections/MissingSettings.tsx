import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ConnectionValueField } from './ConnectionValueField'
import type { OfferedService } from './connectionsData'

/** What whoever runs this copy has to add before a service can be connected. Only administrators are told. */
export function MissingSettings({ service: { missing_settings, return_address } }: { service: OfferedService }) {
  const { t } = useTranslation('ui-settings')
  if (missing_settings.length === 0) return null
  return (
    <div className="mt-3">
      <p className="mb-1 text-sm">
        {t('integrations.missing', 'Settings are missing on this server. Whoever runs it can add them.')}
      </p>
      <ConnectionValueField label={t('integrations.settings', 'Settings')} value={missing_settings.join(', ')} />
      {return_address && (
        <ConnectionValueField label={t('integrations.returnAddress', 'Return address')} value={return_address} />
      )}
    </div>
  )
}
