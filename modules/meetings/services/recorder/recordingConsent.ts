import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type RecordingConsent = { consentRequired: boolean; hasConsent: boolean }

/**
 * Whether the rules of this member ask for recorded consent, and whether it is there. With a client it has to be this client's; without one
 * nobody has said so yet, and each recording asks anew.
 */
export async function checkRecordingConsent(
  userId: string,
  contactId: string | null,
  signal: AbortSignal,
): Promise<RecordingConsent> {
  const { data: rules } = await backendClient
    .from('notetaker_account_config')
    .select('requires_hipaa, requires_gdpr')
    .eq('user_id', userId)
    .abortSignal(signal)
    .maybeSingle()
    .throwOnError()
  const consentRequired = !rules || rules.requires_hipaa || rules.requires_gdpr
  if (!consentRequired || !contactId) return { consentRequired, hasConsent: false }
  const { data: records } = await backendClient
    .from('notetaker_consent_records')
    .select('id')
    .eq('user_id', userId)
    .eq('contact_id', contactId)
    .eq('consent_type', 'recording')
    .eq('granted', true)
    .is('revoked_at', null)
    .order('granted_at', { ascending: false })
    .limit(1)
    .abortSignal(signal)
    .throwOnError()
  return { consentRequired, hasConsent: records.length > 0 }
}

export const recordingConsentQuery = (userId: string, contactId: string | null) =>
  queryOptions({
    queryKey: ['notetaker-consent', userId, contactId],
    queryFn: ({ signal }) => checkRecordingConsent(userId, contactId, signal),
    enabled: userId !== '',
    // A client may agree while the recorder looks at the question.
    refetchInterval: ({ state }) => (contactId && !state.data?.hasConsent ? 4000 : false),
  })
