import type { QueryClient } from '@tanstack/react-query'
import { invalidateProjectQueries, placeProjects } from '~/modules/create/services/projectChanges'
import { makeFolder } from '~/modules/create/templates/makeFolder'
import { folderQueries } from '~/modules/files/services/foldersData'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import { autoCreateFromTemplate, type NewProject } from './autoCreateFromTemplate'
import { folderAddress } from './fillAddress'
import type { FillDraft } from './fillData'
import type { OpenedTemplate } from './filledTemplate'

export type CreationStates = { [templateId: string]: 'making' | 'made' | 'failed' | undefined }

export type Collection = Pick<NewProject, 'workspaceId' | 'userId' | 'filling' | 'listingTerms'> & {
  name: string
  templates: OpenedTemplate[]
  draft: FillDraft
  /** In which a single project lands. */
  folderId?: string
  /** Several stand together in a folder of their own. */
  hasOwnFolder: boolean
  queryClient: QueryClient
  /** Told once, with those that could not be made. */
  onMade: (missing: OpenedTemplate[]) => void
}

export type Created = {
  folderId: string | null
  projects: { id: string }[]
  missing: OpenedTemplate[]
  problem?: string
}

const pause = () => new Promise((resolve) => setTimeout(resolve))
const holdPage = (event: BeforeUnloadEvent) => event.preventDefault()

/** Tells Catch up how far it is, also for whoever goes on elsewhere. */
function tellJob({ userId: user_id, workspaceId: workspace_id, name: title, draft }: Collection) {
  const { t } = translations
  const subtitle = t('templates:fill.job', 'Projects from templates')
  const job = {
    id: draft.folderId,
    user_id,
    workspace_id,
    kind: 'design',
    title,
    subtitle,
    status: 'running',
    progress: 0,
  }
  const jobs = () => backendClient.from('background_jobs')
  // What was missing goes on with the same one.
  const began =
    Object.keys(draft.projects).length > 1
      ? jobs()
          .upsert(job)
          .then(() => undefined)
      : undefined
  return async (news: { progress?: number; status?: string; href?: string }) => {
    if (!began) return
    await began
    await jobs().update(news).eq('id', draft.folderId)
  }
}

/**
 * Makes a project of each template, one after the other. The folder comes with the first that succeeds, and one that fails
 * holds none of the others up.
 */
export async function createCollection(
  collection: Collection,
  onStep: (states: CreationStates) => void,
): Promise<Created> {
  const { workspaceId, userId, templates, filling, draft, name, hasOwnFolder, listingTerms, queryClient } = collection
  const states: CreationStates = {}
  const step = (id: string, state: CreationStates[string]) => {
    states[id] = state
    onStep({ ...states })
  }
  const tell = tellJob(collection)
  const created: Created = { folderId: null, projects: [], missing: [] }
  window.addEventListener('beforeunload', holdPage)
  try {
    for (const template of templates) {
      step(template.id, 'making')
      const id = draft.projects[template.id] ?? crypto.randomUUID()
      try {
        const place = { workspaceId, userId, folderId: created.folderId ?? collection.folderId }
        // oxlint-disable-next-line no-await-in-loop -- one after the other: each is measured and drawn in this page
        await autoCreateFromTemplate({ id, ...place, template, filling, draft, listingTerms })
        if (hasOwnFolder && !created.folderId) {
          // oxlint-disable-next-line no-await-in-loop
          await makeFolder({ workspaceId, folderId: draft.folderId }, name)
          // oxlint-disable-next-line no-await-in-loop
          await placeProjects([{ id, folder_id: draft.folderId }])
          created.folderId = draft.folderId
        }
        created.projects.push({ id })
        step(template.id, 'made')
      } catch (error) {
        console.warn('[createCollection]', template.id, error)
        created.missing.push(template)
        created.problem = errorMessageOf(error)
        step(template.id, 'failed')
      }
      void tell({ progress: (100 * Object.keys(states).length) / templates.length })
      // oxlint-disable-next-line no-await-in-loop -- the page goes on answering
      await pause()
    }
  } finally {
    window.removeEventListener('beforeunload', holdPage)
    invalidateProjectQueries(queryClient)
    for (const key of folderQueries) void queryClient.invalidateQueries({ queryKey: [key] })
    const isDone = created.missing.length === 0
    const href = created.folderId ? folderAddress(created.folderId) : undefined
    void tell({ status: isDone ? 'done' : 'failed', ...(isDone && { progress: 100 }), ...(href && { href }) }).finally(
      () => queryClient.invalidateQueries({ queryKey: ['background-jobs'] }),
    )
  }
  // The next ones are others, even of the same templates.
  if (created.projects.length > 0) collection.onMade(created.missing)
  return created
}
