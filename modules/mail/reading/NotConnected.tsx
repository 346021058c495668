import { useQuery } from '@tanstack/react-query'
import { Unplug } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { mailConnectionQuery } from '~/modules/mail/services/mailQueries'

/** Says where mail to others stays while no server takes it. */
export function NotConnected() {
  const { t } = useTranslation('comms')
  const { data } = useQuery(mailConnectionQuery)
  if (data?.isConnected !== false) return null
  return (
    <p className="flex items-center gap-2 border-b bg-muted px-4 py-2 text-xs text-muted-foreground">
      <Unplug size={14} className="shrink-0" aria-hidden />
      {t('notConnected', 'Not connected: email to other companies waits in the outbox')}
    </p>
  )
}
