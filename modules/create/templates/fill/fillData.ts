import { queryOptions } from '@tanstack/react-query'
import { createTimedCache } from '~/packages/core/files/timedCache'
import { isId } from '~/packages/core/isId'
import { readyWords } from '~/packages/core/templates/readyWords'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import type { ChosenPicture } from '~/modules/brand/services/templateFields/form/PictureChoice'
import type { FieldValues } from '~/modules/brand/services/templateFields/templateField'
import { fetchTemplateContent, templateContentQuery } from '~/shared/drawing/templates/templateContent'

const columns =
  'id, name, title_en, thumbnail_url, primary_thumbnail_ref, category, workspace_id, scope, project_type, created_by'

/** What is known of a template before its pages are read. */
export type TemplateSummary = {
  id: string
  name: string
  thumbnail_url: string | null
  /** The collection in which it stands. */
  category: string | null
  template_type: string
  /** Nothing for the catalogue, whose authors nobody knows. */
  created_by: string | null
}

async function readSummaries(ids: string[], signal: AbortSignal): Promise<TemplateSummary[]> {
  const known = ids.filter(isId)
  if (known.length === 0) return []
  const rows = backendClient.from('design_templates').select(columns).in('id', known)
  const { data } = await rows.abortSignal(signal).throwOnError()
  const say = await readyWords()
  return known.flatMap((id) => {
    const row = data.find((one) => one.id === id)
    if (!row) return []
    const name = row.title_en ?? row.name
    return [
      {
        id,
        name: row.scope === 'master' ? say(name) : name,
        thumbnail_url: row.primary_thumbnail_ref ?? row.thumbnail_url,
        category: row.scope === 'tenant' ? row.category : null,
        template_type: row.project_type,
        created_by: row.scope === 'tenant' ? row.created_by : null,
      },
    ]
  })
}

/** The templates that an address names, in its order. Those that this person may not see are left out. */
export const templateSummariesQuery = (ids: string[]) =>
  queryOptions({
    queryKey: ['templates', 'to-fill', ids],
    queryFn: ({ queryKey, signal }) =>
      keepForOffline(`templates-to-fill:${ids.join()}`, queryKey, readSummaries(ids, signal)),
    staleTime: 5 * 60_000,
    retry: 1,
  })

/** The pages of a template. What was begun is filled in without a connection, too. */
export function pagesToFillQuery(id: string, language: string) {
  const query = templateContentQuery(id, language)
  return queryOptions({
    ...query,
    queryFn: async ({ queryKey, signal }) =>
      keepForOffline(
        `template-to-fill:${id}:${language}`,
        queryKey,
        fetchTemplateContent(id, { language, signal }).then((content) => content ?? null),
      ),
  })
}

/** What somebody has filled in so far. */
export type FillDraft = {
  values: FieldValues
  /** The places of pages that are not wanted, by template. */
  leftOut: { [templateId: string]: number[] | undefined }
  pictures: { [value: string]: ChosenPicture | undefined }
  /** What is made has its ids from here: a second try makes no second one. */
  folderId: string
  projects: { [templateId: string]: string | undefined }
}

export const newDraft = (templateIds: string[]): FillDraft => ({
  values: {},
  leftOut: {},
  pictures: {},
  folderId: crypto.randomUUID(),
  projects: Object.fromEntries(templateIds.map((id) => [id, crypto.randomUUID()])),
})

const drafts = createTimedCache<FillDraft | null>('zorvex-filled-templates', 30 * 24 * 3600_000)

export type DraftPlace = { userId: string; workspaceId: string; templateIds: string[] }
const keyOf = ({ userId, workspaceId, templateIds }: DraftPlace) =>
  [userId, workspaceId, ...templateIds.toSorted()].join('/')

/** What was typed before the form was closed, or the page loaded anew. */
export async function findDraft(place: DraftPlace): Promise<FillDraft | undefined> {
  const key = keyOf(place)
  return (await drafts.read([key])).get(key) ?? undefined
}

export const keepDraft = (place: DraftPlace, draft: FillDraft | undefined): Promise<void> =>
  drafts.write(new Map([[keyOf(place), draft ?? null]]))
