import { translations } from '~/packages/core/translations'
import { refusal } from '~/packages/db/backendError'
import { backendClient } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'

type Sent = {
  /** Made by the page: sent again, it stays one envelope. */
  id: string
  name: string
  description?: string
  html: string
  settings: DocumentPageSettings
  projectId?: string
}

/** Begins an envelope with the text of a document. Answers its id, and the address of its page. */
export async function sendDocumentToESign({ id, name, description, html, settings, projectId }: Sent) {
  const { tenant_id, user_id } = getOmnarSession() ?? {}
  const { t } = translations
  if (!tenant_id || !user_id) throw refusal(t('editor:sign.signIn', 'Sign-in required to send to eSign'))
  const envelope = {
    id,
    workspace_id: tenant_id,
    tenant_id,
    created_by: user_id,
    name: name || t('editor:document.untitled', 'Untitled document'),
    description: description ?? t('editor:sign.description', 'Sent from docs editor'),
    status: 'draft',
    content_format: 'html',
    content_html: html,
    // On paper it has the pages that it has on the screen.
    styling: { page_settings: settings },
    reference_number: projectId ?? null,
  }
  const { data, error } = await backendClient.from('inkvalor_envelopes').upsert(envelope).select('id').maybeSingle()
  if (error?.message) throw error
  if (!data) throw refusal(t('editor:sign.failed', 'Failed to create envelope'))
  return { envelopeId: data.id, signingUrl: `/ops/autosign/envelopes/${data.id}` }
}
