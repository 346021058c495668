/*
 * Builds the menu of the brand page and carries out what it offers. Which entries appear depends
 * on whether a kit is shown, on the rights of the person and on the number of members; only the
 * history is there for everybody. New kits and the audience are left to KitDialog, while making a
 * kit the default and deleting it are mutations here that refresh the lists of kits afterwards.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Eye, History, Lock, Plus, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { callFunction } from '~/packages/db/callFunction'
import { startMemberPreview } from '~/modules/brand/services/memberPreview'
import type { BrandKit } from '~/shared/brand/brandKits'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { KitDialog } from './KitDialog'
import { kitLists } from './kitLists'

/**
 * `kit` is the one shown, and without it the entries about a single kit are left out. `groupIds`
 * are those who see it now, with which the audience dialog begins.
 */
type Props = { kit?: BrandKit; canEdit: boolean; groupIds?: string[] }

/** What else can be done with the brand and the shown kit. */
export function KitMenu({ kit, canEdit, groupIds = [] }: Props) {
  const { t } = useTranslation('brand')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { currentWorkspace } = useCurrentWorkspace()
  const { members } = useWorkspaceMembers()
  const { isAdmin } = useUserRole()
  // Apart from `canEdit`: somebody who may edit but not manage can begin a kit, but the dialog
  // then does not let them choose who sees it.
  const canManage = useModuleAccess().canAccess('assets', 'manage')
  // One state for both dialogs, so they cannot be open at the same time. "audience" also needs a
  // kit and shows nothing once that is gone.
  const [dialog, setDialog] = useState<'new' | 'audience'>()
  // Returns the promise so that callers can wait: as `onSuccess` of a mutation it keeps that
  // pending until the lists are loaded again.
  const refresh = () => Promise.all(kitLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  const makeDefault = useMutation({
    meta: { failureTitle: t('kit.notSaved', 'The kit could not be saved') },
    mutationFn: ({ id, workspace_id }: { id: string; workspace_id: string }) =>
      callFunction('brand-kits-api', { action: 'set_default', workspace_id, id }),
    onSuccess: refresh,
  })
  const remove = useMutation({
    meta: { failureTitle: t('kit.notDeleted', 'The kit could not be deleted') },
    mutationFn: ({ id }: BrandKit) => deleteRow('brand_kits', id),
    // The lists are refreshed first, so the deleted kit is out of them before the page changes.
    // The plain address then drops any `?kit=` that still names it. If deleting fails, neither
    // step runs.
    onSuccess: async () => {
      await refresh()
      void navigate('/brand/hub')
    },
  })
  // The kit is handed in and kept through the wait for an answer, so the one deleted is the one
  // named in the question, even if another is shown by then.
  const askToDelete = async (gone: BrandKit) => {
    const title = t('kit.deleteTitle', 'Delete “{{name}}”?', { name: gone.name })
    const text = t('kit.deleteText', 'Editors no longer offer its colors. Its files stay in the library.')
    if (await askToConfirm({ title, text, action: t('kit.delete', 'Delete kit'), danger: true })) remove.mutate(gone)
  }
  return (
    <>
      <span data-tour="brand-more" className="inline-flex">
        <MoreMenu
          entries={[
            canEdit && { label: t('kit.new', 'New kit'), icon: Plus, onSelect: () => setDialog('new') },
            kit &&
              canEdit &&
              !kit.is_default && {
                label: t('kit.makeDefault', 'Make default'),
                icon: Star,
                // Without a loaded workspace this does nothing, since the call needs its id.
                onSelect: () =>
                  currentWorkspace && makeDefault.mutate({ id: kit.id, workspace_id: currentWorkspace.id }),
              },
            kit &&
              canManage && {
                label: t('kit.audience', 'Who sees it'),
                icon: Lock,
                onSelect: () => setDialog('audience'),
              },
            'line',
            { label: t('history.title', 'Brand history'), icon: History, href: '/brand/hub/history' },
            isAdmin &&
              members.length > 1 &&
              currentWorkspace && {
                label: t('preview.enter', 'Preview as a member'),
                icon: Eye,
                // Offered only to admins of a workspace with at least two members; a preview as a
                // member has little to show to somebody who is alone.
                onSelect: () => startMemberPreview(currentWorkspace),
              },
            'line',
            kit &&
              canEdit && {
                label: t('kit.delete', 'Delete kit'),
                icon: Trash2,
                danger: true,
                onSelect: () => void askToDelete(kit),
              },
          ]}
        />
      </span>
      {dialog === 'new' && <KitDialog canManage={canManage} onClose={() => setDialog(undefined)} />}
      {dialog === 'audience' && kit && (
        <KitDialog canManage kit={kit} groupIds={groupIds} onClose={() => setDialog(undefined)} />
      )}
    </>
  )
}
