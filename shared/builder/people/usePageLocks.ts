import type { PageColleague } from './pagePeople'

export type PageLock = { userId: string; userName: string; colour: string }

type Options = { collaborators: PageColleague[]; localUserId: string | undefined }

/** Which pages somebody else works on. */
export function pageLocksOf({ collaborators, localUserId }: Options): Record<string, PageLock> {
  if (!localUserId) return {}
  const busy = collaborators.flatMap(({ id, name, color, editingPageId }) =>
    id !== localUserId && editingPageId
      ? [[editingPageId, { userId: id, userName: name, colour: color }] as const]
      : [],
  )
  return Object.fromEntries(busy)
}

export function usePageLocks(options: Options) {
  const pageLocks = pageLocksOf(options)
  return {
    pageLocks,
    isPageLockedByOther: (pageId: string) => pageLocks[pageId] !== undefined,
    getPageLockHolder: (pageId: string) => pageLocks[pageId] ?? null,
  }
}
