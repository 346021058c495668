import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ConnectionValueField } from './ConnectionValueField'
import type { OfferedService } from './connectionsData'

type Props = {
  service: OfferedService
  /** What this page has to say of them, in place of the usual sentence. */
  children?: ReactNode
}

/** What whoever runs this copy has to add before a service can be connected, folded away. Only administrators are told. */
export function MissingSettings({ service: { missing_settings, return_address }, children }: Props) {
  const { t } = useTranslation('ui-settings')
  if (missing_settings.length === 0) return null
  return (
    <details className="group/server mt-1 text-sm">
      <summary className="flex w-fit cursor-default list-none items-center gap-1 rounded-sm text-xs text-muted-foreground hover:text-foreground [&::-webkit-details-marker]:hidden">
        <ChevronRight size={12} className="group-open/server:rotate-90" aria-hidden />
        {t('integrations.forServer', 'For whoever runs the server')}
      </summary>
      <p className="mt-2 mb-1">{children || t('integrations.missing', 'These settings are missing on this server.')}</p>
      <ConnectionValueField label={t('integrations.settings', 'Settings')} value={missing_settings.join(', ')} />
      {return_address && (
        <ConnectionValueField label={t('integrations.returnAddress', 'Return address')} value={return_address} />
      )}
    </details>
  )
}
