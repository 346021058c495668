import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Json } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { readContent, type StoredBlock } from './page/blocks'
import type { BlockChange, SavedBlocks } from './page/openPage'
import { unnamed, type PageFolder, type WikiPage } from './pages'

/** The lists that show pages or folders of the wiki. */
export const pageLists = ['pages', 'knowledge-folders', 'page-backlinks', 'knowledge-documents', 'kb-folder-docs']

export const pagesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['pages', workspaceId],
    queryFn: async ({ signal }): Promise<WikiPage[]> => {
      const pages = await fetchAllRows(() =>
        backendClient
          .from('pages')
          .select(
            'id, workspace_id, title, icon, status, parent_id, folder_id, owner_id, sort_order, is_restricted, created_at, updated_at',
          )
          .eq('workspace_id', workspaceId)
          .is('deleted_at', null)
          .order('sort_order')
          .order('created_at')
          .order('id')
          .abortSignal(signal),
      )
      // Each reader has words of their own for it.
      return pages.map((page) => (page.title === unnamed ? { ...page, title: '' } : page))
    },
    enabled: workspaceId !== '',
    staleTime: 30_000,
  })

/** Also those that were deleted in the last thirty days. */
export const pageFoldersQuery = (workspaceId: string) =>
  backendQuery<PageFolder[]>(
    ['knowledge-folders', workspaceId],
    () =>
      backendClient
        .from('knowledge_folders')
        .select('id, name, parent_id, is_restricted, exclude_from_ai, created_by, sort_order, deleted_at, source')
        .eq('workspace_id', workspaceId)
        .order('sort_order')
        .order('created_at'),
    { staleTime: 30_000 },
  )

/** Folders in which the person writes because they, or a group of theirs, are named there. */
export const sharedFoldersQuery = backendQuery(['knowledge-folders', 'shared'], () =>
  backendClient.rpc('my_named_grants', { kind: 'folder', level: 'edit' }, { get: true }),
)

export type Backlink = { id: string; source_page_id: string; source: Pick<WikiPage, 'id' | 'title' | 'icon'> }

/** Read together with the page, and anew when somebody writes a mention. */
export const backlinksQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page-backlinks', pageId],
    queryFn: async ({ signal }): Promise<Backlink[]> => {
      const { data } = await backendClient
        .from('page_backlinks')
        .select('id, source_page_id, source:pages!page_backlinks_source_page_id_fkey(id, title, icon)')
        .eq('target_page_id', pageId)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    staleTime: 30_000,
    gcTime: 600_000,
  })

export type ReadPage = WikiPage & {
  /** Where it was brought over from, if it was. */
  source: string | null
  source_url: string | null
  deleted_at: string | null
  blocks: StoredBlock[]
  backlinks: Backlink[]
  can_edit: boolean
  can_share: boolean
}

/** A page with all that its screen shows. Null where the person may not read it, or it is gone. */
export async function readPage(workspaceId: string, pageId: string, signal?: AbortSignal): Promise<ReadPage | null> {
  const question = backendClient.rpc('read_page', { p_workspace_id: workspaceId, p_page_id: pageId })
  const { data } = await (signal ? question.abortSignal(signal) : question).throwOnError()
  const page = data as unknown as ReadPage | null
  return page && { ...page, blocks: page.blocks.map((block) => ({ ...block, content: readContent(block.content) })) }
}

export async function writeBlocks(pageId: string, changes: BlockChange[], writer: string): Promise<SavedBlocks> {
  const { data } = await backendClient
    .rpc('write_blocks', { p_page_id: pageId, p_changes: changes as unknown as Json, p_writer: writer })
    .throwOnError()
  const { saved, newer } = data as unknown as SavedBlocks
  return { saved, newer: newer.map((row) => ({ ...row, content: readContent(row.content) })) }
}

export type PageLink = { id: string; workspace_id: string; title: string; icon: string | null }

/** Where a page belongs, in whatever workspace of the person. Null where it is gone, or for others. */
export async function resolvePageAccess(pageId: string): Promise<PageLink | null> {
  try {
    const answer = await omnarFetch('check-page-access', { body: { pageId } })
    const { exists, workspaceId = '', title = '', icon = null } = answer.ok ? await answer.json() : {}
    return exists === false || !answer.ok ? null : { id: pageId, workspace_id: workspaceId, title, icon }
  } catch {
    return null
  }
}
