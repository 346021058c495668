/*
 * Shows one brand kit as a sheet and lets somebody who may contribute change it in place.
 * KitOverview loads the kits, keeps those meant for the previewed groups and picks one by the
 * `kit` parameter of the address; without one it shows the loading, failed or empty state. OneKit
 * holds an edit as a pair of drafts: `before` stays as it was at the start, `draft` is replaced
 * with every change from the title or the sheet. Saving sends the difference between the two,
 * refreshes the kit lists, ends the edit and then offers the change to designs.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { AssetAside } from '~/modules/brand/hub/details/AssetAside'
import { useOpenAsset } from '~/modules/brand/hub/details/useOpenAsset'
import { HubFrame } from '~/modules/brand/hub/HubFrame'
import { kitGroupsQuery } from '~/modules/brand/hub/hubData'
import { offerBrandChange } from '~/modules/brand/hub/uses/brandChange'
import { isForGroups, usePreviewedGroups } from '~/modules/brand/hub/usePreviewedGroups'
import { type BrandKit, defaultKitOf } from '~/shared/brand/brandKits'
import { brandKitsQuery, changeBrandKit, kitAssetsQuery } from '~/shared/brand/brandKitsData'
import { Button } from '~/shared/ui/Button'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { QueryView } from '~/shared/ui/QueryView'
import { FirstLogo } from './FirstLogo'
import { changedTextStyles, draftOf, kitChange, type KitDraft, kitEdits } from './kitDraft'
import { kitLists } from './kitLists'
import { KitMenu } from './KitMenu'
import { KitSheet } from './KitSheet'
import { KitTitle } from './KitTitle'
import { SheetSkeleton } from './SheetSkeleton'
import { usePrintColors } from './usePrintColors'

/** The chosen kit as one sheet, which can be changed in place. */
export function KitOverview() {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const [params] = useSearchParams()
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const groups = usePreviewedGroups()
  const { data: audiences = [] } = useQuery(kitGroupsQuery(workspaceId))
  // A kit without rows among the audiences gets an empty list, which further down counts as not
  // restricted.
  const groupsOf = (kitId: string) =>
    audiences.filter(({ brand_kit_id }) => brand_kit_id === kitId).map(({ group_id }) => group_id)
  const query = useQuery(brandKitsQuery(workspaceId))
  // Until the kits have loaded this is an empty list, so no kit is chosen and the frame below
  // shows the state of the query.
  const kits = query.data?.filter(({ id }) => isForGroups(groupsOf(id), groups)) ?? []
  // An id in the address that is unknown, or whose kit is not for these groups, falls back to the
  // default among the kits that are left.
  const kit = kits.find(({ id }) => id === params.get('kit')) ?? defaultKitOf(kits)
  // The key mounts a new OneKit for another kit, so a draft begun for one is not carried over to
  // the next.
  if (kit) return <OneKit key={kit.id} {...{ kit, kits, canEdit }} groupIds={groupsOf(kit.id)} />
  return (
    <HubFrame section="overview" actions={query.isSuccess && <KitMenu canEdit={canEdit} />}>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 py-6 md:px-6">
        <QueryView
          query={{ ...query, data: query.data && kits }}
          skeleton={<SheetSkeleton />}
          errorTitle={t('kit.failed', 'The brand could not be loaded')}
          empty={<FirstLogo canEdit={canEdit} />}
        >
          {() => null}
        </QueryView>
      </div>
    </HubFrame>
  )
}

type Props = { kit: BrandKit; kits: BrandKit[]; canEdit: boolean; groupIds: string[] }

function OneKit({ kit, kits, canEdit, groupIds }: Props) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { open } = useOpenAsset()
  const { data: assets } = useQuery(kitAssetsQuery(workspaceId, kit.id))
  /** The kit as it was when somebody began to edit it, and as it is to be. */
  const [editing, setEditing] = useState<{ before: KitDraft; draft: KitDraft }>()
  // Without loaded assets this draft has no asset ids. The edit button waits for them, so that
  // `before` starts from the real list.
  const now = draftOf(kit, assets?.map(({ id }) => id) ?? [])
  // Outside an edit both follow the latest data. During one they come from the state, so a refetch
  // in the background does not touch what is being typed.
  const { before, draft } = editing ?? { before: now, draft: now }
  const withPrintColors = usePrintColors()
  const save = useMutation({
    meta: { failureTitle: t('kit.notSaved', 'The kit could not be saved') },
    // This `draft` is the one handed to `mutate`, whose colors have been through withPrintColors,
    // and not the one of the component. `before` does come from the component.
    mutationFn: async (draft: KitDraft) => {
      // The test passes ids that the given list lacks. With `before` [a, b] and `draft` [b, c],
      // `added` becomes [c] and `removed` becomes [a].
      const isIn = (ids: string[]) => (id: string) => !ids.includes(id)
      // A blank name goes as undefined, just like an unchanged one; any other goes as typed, with
      // its spaces.
      await changeBrandKit(workspaceId, {
        id: kit.id,
        name: draft.name.trim() && draft.name !== before.name ? draft.name : undefined,
        edits: kitEdits(before, draft),
        text_styles: changedTextStyles(before, draft),
        assets: {
          added: draft.assetIds.filter(isIn(before.assetIds)),
          removed: before.assetIds.filter(isIn(draft.assetIds)),
        },
      })
      // The refetches are awaited, so the save stays pending until they have settled. If the edit
      // ended earlier, the sheet could fall back to the old kit for a moment.
      await Promise.all(kitLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
    // `before` can still be read after the state is cleared, because this closure keeps the value
    // of its render.
    onSuccess: (_saved, draft) => {
      setEditing(undefined)
      offerBrandChange(kitChange(before, draft))
    },
  })
  // Compared by content: a name that is typed and then put back counts as unchanged, and the
  // question on leaving stays away.
  const isChanged = editing !== undefined && JSON.stringify(before) !== JSON.stringify(draft)
  // Without a change the edit just ends and nothing is sent. If withPrintColors gives back
  // nothing, the edit stays open with its draft and nothing is saved.
  const finish = async () => {
    if (!isChanged) return setEditing(undefined)
    const colors = await withPrintColors(before.colors, draft.colors)
    if (colors) save.mutate({ ...draft, colors })
  }
  const actions = editing ? (
    <>
      <Button variant="ghost" disabled={save.isPending} onClick={() => setEditing(undefined)}>
        {t('common:cancel', 'Cancel')}
      </Button>
      <Button variant="primary" loading={save.isPending} onClick={finish}>
        {t('common:save', 'Save')}
      </Button>
    </>
  ) : (
    <>
      <KitMenu kit={kit} canEdit={canEdit} groupIds={groupIds} />
      {canEdit && (
        <HeaderButton
          icon={Pencil}
          label={t('kit.edit', 'Edit')}
          disabled={!assets}
          onClick={() => setEditing({ before: now, draft: now })}
        />
      )}
    </>
  )
  return (
    <HubFrame section="overview" actions={actions}>
      <LeaveQuestion part="section" isChanged={isChanged} isSaving={save.isPending} />
      <div className="flex min-h-0 flex-1">
        <div className="min-w-0 flex-1 overflow-y-auto px-4 pt-6 pb-24 md:px-6">
          <KitTitle
            {...{ kit, kits }}
            isRestricted={groupIds.length > 0}
            name={draft.name}
            onRename={editing && ((name) => setEditing({ before, draft: { ...draft, name } }))}
          />
          <KitSheet
            kit={draft}
            assets={assets}
            onChange={editing && ((change) => setEditing({ before, draft: { ...draft, ...change } }))}
          />
        </div>
        {!editing && <AssetAside canEdit={canEdit} onClose={() => open(null)} />}
      </div>
    </HubFrame>
  )
}
