import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'

type Naming = {
  workspaceId: string
  documentId: string
  documentTitle: string
  people: string[]
  /** The sentence in which they are named. */
  preview: string
}

/** Tells colleagues, once for each document, that its text names them. Answers those who cannot open it. */
export async function notifyDocMentions(naming: Naming): Promise<string[]> {
  const { workspaceId, documentId, documentTitle, people, preview } = naming
  const { closed } = await callFunction('notify-comment-mentions', {
    workspace_id: workspaceId,
    entity_type: 'document',
    entity_id: documentId,
    entity_label: 'document',
    entity_name: documentTitle.trim().slice(0, 300) || undefined,
    comment_html: preview,
    mentioned_user_ids: people,
    target_url: `/create/document-editor?id=${documentId}`,
  })
  return closed
}

/** Lets a colleague read a document that was closed to them. */
export async function giveAccess(documentId: string, personId: string): Promise<void> {
  const found = backendClient.from('profiles').select('email').eq('user_id', personId)
  const { data } = await found.single().throwOnError()
  await callFunction('grant-design-access', {
    design_id: documentId,
    email: data.email ?? '',
    principalUserId: personId,
    role: 'viewer',
    notify: false,
  })
}
