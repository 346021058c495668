import type { DesignPage } from '~/shared/drawing/page/designPage'

export type PageGroup = { id: string; name: string; pageIds: string[] }

/** Of pages that were made here. */
export const ownGroup = '__design__'

/** Pages as the file had them from which they came: those made here first, then each group where its first page stands. */
export function groupPagesByFigmaPage(pages: Pick<DesignPage, 'id' | 'figmaSourceInfo'>[]): PageGroup[] {
  const groups = new Map<string, PageGroup>()
  for (const { id: pageId, figmaSourceInfo: source } of pages) {
    const id = source?.figmaPageId ?? ownGroup
    const group = groups.get(id) ?? { id, name: source?.figmaPageName ?? id, pageIds: [] }
    group.pageIds.push(pageId)
    groups.set(id, group)
  }
  const own = groups.get(ownGroup)
  groups.delete(ownGroup)
  return [...(own ? [own] : []), ...groups.values()]
}
