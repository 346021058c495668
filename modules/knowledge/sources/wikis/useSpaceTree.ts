/*
 * Fetches the top pages of a space as a query and keeps the tree that grows from them in state.
 * Until a page is toggled the query's data is shown; from then on `grown` takes over for that
 * space. Opening a page flips it at once, fetches what lies below if that is not known, and puts
 * the answer into the newest tree.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { callFunction } from '~/packages/db/callFunction'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changeNode, findNode, flipNode, nodeOf, type SpaceNode } from './spaceTree'

export type Space = { id: string; key: string; name: string; siteId: string; siteName: string }

/** The pages of a space as a tree, of which each branch is fetched once. */
export function useSpaceTree(space: Space | undefined) {
  const workspaceId = useWorkspaceId()
  const [grown, setGrown] = useState<{ space: Space; nodes: SpaceNode[] }>()
  // Ids of the branches on their way. A ref, because a second click must see it at once and
  // nothing is drawn from it.
  const asked = useRef(new Set<string>())
  const fetchPages = (parentId?: string) => {
    const place = { workspaceId, siteId: space?.siteId, spaceKey: space?.key }
    return callFunction('confluence-content', { action: 'pages', ...place, parentId }, 'pages')
  }
  const top = useQuery({
    queryKey: ['confluence-pages', workspaceId, space?.siteId, space?.key],
    queryFn: async () => (await fetchPages()).map(nodeOf),
    enabled: space !== undefined,
    staleTime: 60_000,
  })
  const nodes = grown && grown.space === space ? grown.nodes : (top.data ?? [])
  // Builds on the state of the moment, not on that of the render, so two branches that arrive one
  // after the other both stay.
  const change = (by: (before: SpaceNode[]) => SpaceNode[]) =>
    setGrown((before) => space && { space, nodes: by(before?.space === space ? before.nodes : (top.data ?? [])) })

  async function toggleSpacePageNode(id: string): Promise<void> {
    // Read before the flip, so `isExpanded` below still means that this click folds the page.
    const node = findNode(nodes, id)
    change((before) => flipNode(before, id))
    const settle = (children?: SpaceNode[]) =>
      change((before) =>
        changeNode(before, id, (one) => ({ ...one, isLoading: false, children: children ?? one.children })),
      )
    // Whoever folds and unfolds while it is on its way waits for the same answer.
    if (!node || node.children || !space || node.isExpanded || asked.current.has(id)) {
      // `flipNode` marks every page that opens as loading. If its children are known, nothing will
      // arrive to end that, so it is ended here; a request still on its way ends it itself.
      if (!asked.current.has(id)) settle()
      return
    }
    // Taken out again when the answer or a failure is in. A failure leaves the children undefined,
    // so the next unfolding asks once more.
    asked.current.add(id)
    await fetchPages(id)
      .then(
        (pages) => settle(pages.map(nodeOf)),
        () => settle(),
      )
      .finally(() => asked.current.delete(id))
  }
  return { top, nodes, toggleSpacePageNode }
}
