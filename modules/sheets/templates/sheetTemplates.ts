/*
 * Reads sheet templates from the database and, from file storage, the workbook that each one
 * holds. Rows come from a shared database function or from the workspace's own table, and
 * `toSheetTemplate` brings both to one shape, so callers meet no missing fields. The list query
 * throws when its read fails, while the lookup by id and the loading of content log the problem
 * and answer undefined. A template from either read can go straight to `loadSheetTemplateContent`,
 * which finds the file by its storage key or by its ids.
 */
import { queryOptions } from '@tanstack/react-query'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { readStored } from '~/modules/sheets/model/storedData'
import { readyWords } from '~/packages/core/templates/readyWords'
import { backendClient } from '~/packages/db/backendClient'

export type SheetTemplate = {
  source: 'workspace' | 'public'
  /** Made for every workspace by who runs the catalogue. */
  isForAll: boolean
  id: string
  workspace_id: string
  name: string
  description: string | null
  category: string | null
  tags: string[]
  thumbnail_url: string | null
  is_public: boolean
  status: 'draft' | 'published'
  use_count: number
  page_count: number
  created_by: string | null
  created_at: string
  updated_at: string
  content_storage_key: string | null
}

/**
 * All but the id is unknown, so each value has to be checked before it is used. `scope` stays
 * behind here: it leaves only as `isForAll`.
 */
type Row = Partial<Record<keyof SheetTemplate, unknown>> & { id: string; scope?: string | null }

/**
 * Every select in these reads uses this list. A new field of `SheetTemplate` has to be added here
 * too, or `toSheetTemplate` quietly fills in its default.
 */
const columns =
  'id, workspace_id, scope, name, description, category, tags, thumbnail_url, is_public, status, use_count, page_count, created_by, created_at, updated_at, content_storage_key'

/**
 * An empty string counts as absent, just like null or a number.
 */
const words = (value: unknown) => (typeof value === 'string' && value ? value : null)

/** A row of either table, with all that older ones lack. */
export function toSheetTemplate(row: Row, source: SheetTemplate['source']): SheetTemplate {
  // Defaults lean to the cautious side: any status but 'published' becomes a draft, and
  // `is_public` needs a real true.
  return {
    source,
    isForAll: row.scope === 'master',
    id: row.id,
    workspace_id: words(row.workspace_id) ?? '',
    name: words(row.name) ?? '',
    description: words(row.description),
    category: words(row.category),
    tags: Array.isArray(row.tags) ? row.tags.map(String) : [],
    thumbnail_url: words(row.thumbnail_url),
    is_public: row.is_public === true,
    status: row.status === 'published' ? 'published' : 'draft',
    use_count: typeof row.use_count === 'number' ? row.use_count : 0,
    page_count: typeof row.page_count === 'number' ? row.page_count : 1,
    created_by: words(row.created_by),
    created_at: words(row.created_at) ?? '',
    updated_at: words(row.updated_at) ?? '',
    content_storage_key: words(row.content_storage_key),
  }
}

/** Whether the person runs the catalogue that every workspace sees. */
export const runsCatalogueQuery = queryOptions({
  queryKey: ['runs-catalogue'],
  queryFn: async ({ signal }) => {
    // A failed call throws and leaves the query without data, so readers should compare with true
    // and not merely rule out false.
    const wanted = { permission: 'templates.edit' }
    const { data } = await backendClient.rpc('operator_may', wanted).abortSignal(signal).throwOnError()
    return data === true
  },
  staleTime: 600_000,
})

/** Those of the workspace, then those that everybody has. Drafts show to their author alone. */
export const sheetTemplatesQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['templates', workspaceId, 'sheet'],
    queryFn: async ({ signal }) => {
      // Descending scope puts 'tenant' before 'master', so where the limit of 200 cuts, it cuts
      // the catalogue's rows first.
      const { data } = await backendClient
        .rpc('templates_in_sight', { p_kind: 'sheet', p_workspace_id: workspaceId }, { get: true })
        .select(columns)
        .order('scope', { ascending: false })
        .order('created_at', { ascending: false })
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      return data
        .map((row) => {
          // A row of scope 'tenant' from another workspace counts as 'public' here. The last sort
          // then puts 'workspace' before 'public', and being stable it keeps the database's order
          // within each.
          const isOwn = row.scope === 'tenant' && row.workspace_id === workspaceId
          return toSheetTemplate(row, isOwn ? 'workspace' : 'public')
        })
        .filter(({ status, created_by }) => status === 'published' || created_by === userId)
        .toSorted((one, other) => other.source.localeCompare(one.source))
    },
    enabled: workspaceId !== '',
    staleTime: 300_000,
  })

/** Looks where the source says, else first in the workspace, then among those that everybody has. */
export async function fetchSheetTemplateById(
  id: string,
  source: SheetTemplate['source'] | undefined,
  workspaceId: string,
): Promise<SheetTemplate | undefined> {
  // A known source means a single lookup. Without one, an error in the first place is logged and
  // the second is still tried, so undefined can mean either not found or not readable.
  for (const place of source ? [source] : (['workspace', 'public'] as const)) {
    const { data, error } = await (
      place === 'public'
        ? backendClient.rpc('templates_in_sight', { p_kind: 'sheet' }, { get: true }).select(columns)
        : backendClient.from('workspace_sheet_templates').select(columns).eq('workspace_id', workspaceId)
    )
      .eq('id', id)
      .maybeSingle<Row>()
    if (error) console.error('[fetchSheetTemplateById] read error:', place, id, error)
    else if (data) return toSheetTemplate(data, place)
  }
  return undefined
}

/** The workbook that a template holds; nothing where its file is missing or unreadable. */
export async function loadSheetTemplateContent(
  template: Pick<SheetTemplate, 'id' | 'workspace_id' | 'content_storage_key' | 'isForAll'>,
): Promise<SpreadsheetData | undefined> {
  // Without a stored key the path is built from the ids: workspace w1 and template t1 give
  // w1/t1/template.json.
  const key = template.content_storage_key ?? `${template.workspace_id}/${template.id}/template.json`
  const { data, error } = await backendClient.storage.from('design-content').download(key)
  if (error || !data || data.size === 0) {
    console.error('[useSheetTemplates] content download failed:', key, error)
    return undefined
  }
  try {
    // Only catalogue templates have their words translated. For a workspace's own, `String` hands
    // each text back as it was written.
    const say = template.isForAll ? await readyWords() : String
    // The reviver sees every field at any depth but changes only strings under `value`, so
    // formulas, numbers and ids stay as stored.
    const stored = JSON.parse(await data.text(), (field, value: unknown) =>
      field === 'value' && typeof value === 'string' ? say(value) : value,
    ) as { document?: object }
    // The file may hold the workbook under `document` or be the workbook itself.
    const book = readStored(stored.document ?? stored)
    // Only a sheet that stands alone is sure to be named by no formula.
    const [sheet, ...others] = book.sheets
    return sheet && others.length === 0 ? { ...book, sheets: [{ ...sheet, name: say(sheet.name) }] } : book
  } catch (problem) {
    console.error('[useSheetTemplates] content parse failed:', key, problem)
    return undefined
  }
}
