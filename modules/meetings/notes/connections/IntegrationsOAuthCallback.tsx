import { Navigate, useParams, useSearchParams } from 'react-router'
import { connectionsAddress } from '~/modules/meetings/notes/NotesPage'

/** How services are called in this address, and elsewhere. */
const services: Record<string, string> = { google: 'google_drive', microsoft: 'onedrive' }

/** An older return address of drives. It leads on to the one where all connections are finished, which accepts only what this browser began. */
export function IntegrationsOAuthCallback() {
  const { platform = '' } = useParams()
  const [query] = useSearchParams()
  const error = query.get('error') ?? (query.get('code') && platform ? undefined : 'missing_params')
  const place = error
    ? `${connectionsAddress}?error=${encodeURIComponent(error)}`
    : `/integrations/callback/${encodeURIComponent(services[platform] ?? platform)}?${query}`
  return <Navigate to={place} replace />
}
