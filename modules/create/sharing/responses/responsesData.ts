import { queryOptions } from '@tanstack/react-query'
import { loadDesign } from '~/modules/create/services/store/useCanvasDesign'
import { threadsOf } from '~/modules/create/services/comments/designComment'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { countReactions, latestByPerson } from './insights'

/** Rows of all links of a design. */
const ofDesign = 'link:design_share_links!inner(design_id, name)'

async function readResponses(designId: string) {
  const [signoffs, engagement, reactions, comments, links] = await Promise.all([
    fetchAllRows(() =>
      backendClient
        .from('design_share_signoffs')
        .select(`id, status, note, author_name, anonymous_id, user_id, created_at, ${ofDesign}`)
        .eq('link.design_id', designId)
        .order('created_at', { ascending: false })
        .order('id'),
    ),
    fetchAllRows(() =>
      backendClient
        .from('design_share_engagement')
        .select(`page_id, dwell_ms, ${ofDesign}`)
        .eq('link.design_id', designId)
        .order('id'),
    ),
    fetchAllRows(() =>
      backendClient
        .from('design_share_reactions')
        .select(`page_id, emoji, ${ofDesign}`)
        .eq('link.design_id', designId)
        .order('created_at')
        .order('id'),
    ),
    fetchAllRows(() =>
      backendClient
        .from('design_comments')
        .select()
        .eq('design_id', designId)
        .not('share_link_id', 'is', null)
        .order('created_at')
        .order('id'),
    ),
    backendClient
      .from('design_share_links')
      .select('view_count, download_count')
      .eq('design_id', designId)
      .throwOnError(),
  ])
  const times = new Map<string, number>()
  for (const { page_id, dwell_ms } of engagement) {
    times.set(page_id, (times.get(page_id) ?? 0) + Number(dwell_ms))
  }
  return {
    signoffs: latestByPerson(signoffs),
    times,
    reactions: countReactions(reactions),
    comments: threadsOf(comments),
    /** By the id of a comment, which link it came by: an answer goes the same way. */
    linkOf: new Map(comments.map(({ id, share_link_id }) => [id, share_link_id])),
    visits: links.data.reduce((sum, link) => sum + link.view_count, 0),
    downloads: links.data.reduce((sum, link) => sum + link.download_count, 0),
  }
}

export type Responses = Awaited<ReturnType<typeof readResponses>>

export const responsesQuery = (designId: string) =>
  queryOptions({ queryKey: ['design-responses', designId], queryFn: () => readResponses(designId), staleTime: 0 })

export const sharedPagesQuery = (designId: string) =>
  queryOptions({
    queryKey: ['design-shared-pages', designId],
    queryFn: async ({ signal }) => (await loadDesign(designId, { signal }))?.pages ?? [],
  })
