import { copyName } from '~/shared/records/copyNames'
import { quoted } from '~/packages/core/languages/quoted'
import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { recordEvent } from '~/packages/core/activity/recordEvent'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { requireChanged } from '~/shared/records/requireChanged'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { pagesBelow, unnamed, usualIcon, type WikiPage } from './pages'
import { pageLists, pagesQuery } from './pagesData'

export type NewPage = { title?: string; parentId?: string | null; folderId?: string | null; icon?: string }
export type PageUpdates = Partial<
  Pick<WikiPage, 'title' | 'status' | 'icon' | 'parent_id' | 'folder_id' | 'sort_order'>
>

/** Makes and changes pages of the wiki. What can't be done is thrown. */
export function useKnowledgePages() {
  const { t, i18n } = useTranslation('kb')
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const email = useAuthUser().user?.email ?? ''
  const canManage = useModuleAccess().canAccess('knowledge', 'manage')
  const refresh = async () => {
    await Promise.all(pageLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  }
  const requireManager = () => {
    if (canManage) return
    throw new Error(
      t(
        'wiki.deleteNeedsManage',
        "You don't have permission to delete pages. Deleting requires Manage access to the Knowledge Base.",
      ),
    )
  }

  async function deletePages(ids: string[]): Promise<{ id: string; title: string }[]> {
    requireManager()
    if (ids.length === 0) return []
    const { data } = await backendClient.rpc('delete_pages', { p_page_ids: ids }).throwOnError()
    await refresh()
    return data
  }

  return {
    canManage,
    refresh,
    /** A draft, which comes last among its neighbours. */
    async createPage({ title = unnamed, parentId = null, folderId = null, icon = usualIcon }: NewPage = {}) {
      if (!workspaceId || !userId) throw new Error('No workspace or user')
      const { data } = await backendClient
        .from('pages')
        .insert({
          workspace_id: workspaceId,
          title,
          parent_id: parentId,
          folder_id: folderId,
          icon,
          owner_id: userId,
          status: 'draft',
        })
        .select()
        .single()
        .throwOnError()
      await refresh()
      return data
    },
    async updatePage(id: string, updates: PageUpdates) {
      const { data } = await backendClient.from('pages').update(updates).eq('id', id).select().throwOnError()
      const [page] = requireChanged(data)
      await refresh()
      const status = updates.status === 'published' || updates.status === 'archived' ? updates.status : 'updated'
      void recordEvent({
        workspaceId: page.workspace_id,
        eventType: `PAGE_${status.toUpperCase()}`,
        actorId: userId,
        payload: { page_id: id, page_title: page.title, actor_name: email.split('@')[0] ?? '' },
      })
      return page
    },
    deletePages,
    /** Asks first, and names what lies below. Answers whether the page is gone. */
    async deletePage({ id, title }: Pick<WikiPage, 'id' | 'title'>): Promise<boolean> {
      requireManager()
      const below = pagesBelow(queryClient.getQueryData(pagesQuery(workspaceId).queryKey) ?? [], id)
      const untitled = t('wiki.untitled', 'Untitled')
      const names = new Intl.ListFormat(i18n.language).format(below.map((page) => quoted(page.title || untitled)))
      const isConfirmed = await askToConfirm({
        title: t('wiki.deletePage', 'Delete “{{name}}”?', { name: title || untitled }),
        text:
          below.length > 0
            ? t(
                'wiki.deletePageAbove',
                'You can bring it back for 30 days. {{names}} below it will move up one level.',
                {
                  names,
                },
              )
            : t('wiki.deletePageText', 'You can bring it back for 30 days.'),
        action: t('common:delete', 'Delete'),
      })
      if (!isConfirmed) return false
      await deletePages([id])
      showToast({ title: t('wiki.pageDeleted', 'Page deleted') })
      return true
    },
    async duplicatePage(id: string, title: string) {
      const copy = { p_page_id: id, p_title: copyName(title || t('wiki.untitled', 'Untitled')) }
      const { data } = await backendClient.rpc('duplicate_page', copy).throwOnError()
      await refresh()
      return data
    },
  }
}
