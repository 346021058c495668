import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { normalizeBackendError } from '~/packages/db/backendError'
import { omnarFetch } from '~/packages/db/omnarFetch'

/** A document as lists show it. */
export type DocumentProject = {
  id: string
  name: string
  productMode: string
  word_count: number | null
  thumbnail_url: string | null
  updated_at: string
}

type NewDocument = {
  id: string
  name: string
  workspace_id?: string
  content?: string
  page_settings?: object
  folder_id?: string | null
}
type Made = { id: string; name: string; workspace_id: string }

/** Asks the backend of documents as the signed-in person. Whoever asks looks at the status. */
export const postDocsBackend = (body: object): Promise<Response> => omnarFetch('docs-backend', { body })

async function ask<Answer>(body: object): Promise<Answer> {
  const answer = await postDocsBackend(body)
  const told = await answer.json().catch(() => ({}))
  if (!answer.ok) throw normalizeBackendError({ ...told, status: answer.status })
  return told
}

/** The documents of the workspace that the person works in. */
export const docsProjectService = {
  /** The newest thousand, or those whose names hold all words of a search. */
  list: async (search = '') => {
    const asked = { action: 'list', workspace_id: getCurrentWorkspaceId(), search }
    return (await ask<{ projects: DocumentProject[] }>(asked)).projects
  },
  create: (document: NewDocument) =>
    ask<Made>({ action: 'create', workspace_id: getCurrentWorkspaceId(), ...document }),
  trash: (id: string) => ask<{ deleted: string[] }>({ action: 'trash', id }),
  /** `id` is that of the copy: sent again, the request makes no second one. */
  duplicate: (copy: { id: string; copy_of: string; name: string }) => ask<Made>({ action: 'duplicate', ...copy }),
}
