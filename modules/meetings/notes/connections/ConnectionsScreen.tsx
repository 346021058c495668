import { CircleCheck, MessageCircle, TriangleAlert } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { NotesPage } from '~/modules/meetings/notes/NotesPage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { classes } from '~/shared/ui/classes'
import { ChatIntegrationCard } from './ChatIntegrationCard'

const services = ['google-drive', 'dropbox', 'onedrive', 'google-calendar'] as const

/** By what the return address calls them. */
const names: Record<string, string> = {
  google: 'Google Drive',
  'google-drive': 'Google Drive',
  'google-calendar': 'Google Calendar',
  dropbox: 'Dropbox',
  microsoft: 'OneDrive',
  onedrive: 'OneDrive',
}

/** The person's drives and calendar, and the chat, which needs no connection. */
export function ConnectionsScreen() {
  const { t } = useTranslation('notes')
  return (
    <NotesPage view="connections">
      <div className="scroll-region">
        <div className="mx-auto max-w-form px-4 py-6 md:px-6">
          <Outcome />
          <ul className="divide-y">
            {services.map((service) => (
              <ConnectionRow key={service} service={service} owner="person" />
            ))}
          </ul>
          <section aria-label={t('chat.title', 'Chat')} className="border-t py-5">
            <h2 className="flex items-center gap-2 text-sm font-medium">
              <MessageCircle size={16} className="text-muted-foreground" aria-hidden />
              {t('chat.title', 'Chat')}
            </h2>
            <ChatIntegrationCard embedded />
          </section>
        </div>
      </div>
    </NotesPage>
  )
}

/** How it went at the service, for whoever comes back from there. */
function Outcome() {
  const { t } = useTranslation('notes')
  const [address] = useSearchParams()
  const connected = address.get('connected')
  const error = address.get('error')
  if (!connected && !error) return null
  const service = names[connected ?? ''] ?? connected
  const reasons: Record<string, string> = {
    missing_params: t('connect.incomplete', 'The answer of the service was incomplete. Start again.'),
    connection_failed: t('connect.failed', 'The connection could not be completed. Start again.'),
    access_denied: t('connect.denied', 'You did not agree there, so nothing has changed.'),
  }
  const Icon = error ? TriangleAlert : CircleCheck
  return (
    <output
      className={classes(
        'mb-4 flex items-start gap-2 rounded-md px-3 py-2.5 text-sm',
        error ? 'bg-red-soft text-red-text' : 'bg-green-soft text-green-text',
      )}
    >
      <Icon size={16} className="mt-0.5 shrink-0" aria-hidden />
      {error
        ? (reasons[error] ?? t('connect.failed', 'The connection could not be completed. Start again.'))
        : t('connect.connected', '{{service}}: Connected', { service })}
    </output>
  )
}
