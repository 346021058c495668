/*
 * Loads the asset named in the address and builds its page. `AssetScreen` leaves loading, failure
 * and absence to `RecordView`, so `AssetPage` starts with an asset in hand. The page decides from
 * the user's rights and the asset's status what may be done, and passes `save` and `onAdd` down
 * only then; the sections below turn read-only without them. Simple changes go straight to the
 * `update` mutation, while those that need more input open a dialog.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Ban, CircleCheck, HandCoins, Trash2, TriangleAlert, Wrench } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { useCompanyOf } from '~/shared/companies/useCompanyOf'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { AssetDetails } from './AssetDetails'
import { AssetFiles } from './AssetFiles'
import { AssetLife } from './AssetLife'
import { AssetMaintenance } from './AssetMaintenance'
import { assetList, isInUse } from './assets'
import { assetQuery, assetsPageQuery, type Asset } from './assetsData'
import { AssetWorth } from './AssetWorth'
import { BreakAsset, DisposeAsset, SellAsset } from './EndAsset'
import { NewMaintenance } from './NewMaintenance'
import { useAssetChanges, useAssetRights } from './useAssets'

export function AssetScreen() {
  const { t } = useTranslation('equipment')
  // The hooks below run even without an id in the address, so an empty string takes its place.
  const { id = '' } = useParams()
  // The key mounts the page anew for another asset, so an open dialog or a pending state does not
  // carry over to it.
  return (
    <RecordView
      query={useQuery(assetQuery(useWorkspaceId(), id))}
      failed={t('oneFailed', 'This asset could not be loaded')}
      missing={t('missing', 'This asset no longer exists, or you do not have access')}
      list={assetList}
    >
      {(asset) => <AssetPage key={asset.id} asset={asset} />}
    </RecordView>
  )
}

function AssetPage({ asset }: { asset: Asset }) {
  const { t } = useTranslation('equipment')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const selectedEntityId = useCompanyOf(asset)
  const { canEdit } = useAssetRights()
  const { update, remove } = useAssetChanges()
  // One value for all dialogs, so no two can be open together; `undefined` means none.
  const [opened, setOpened] = useState<'service' | 'broken' | 'sell' | 'dispose'>()
  const close = () => setOpened(undefined)
  const { id, asset_name, status } = asset
  // Guards editing, maintenance, marking as broken and selling. Disposing and deleting ask for
  // less: the right to edit and a status other than `disposed`.
  const isOpen = canEdit && isInUse(status)
  // An asset can be open without working, for instance when `isInUse` accepts a broken one. That
  // is when "Mark as active" is offered, and "Send to maintenance" is not.
  const isWorking = status === 'active' || status === 'fully_depreciated'
  const askToDelete = async () => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name: asset_name }),
      text: t('deleteText', 'Its history is deleted as well. What is posted stays in the ledger.'),
      action: t('common:delete', 'Delete'),
    })
    // Declining leaves everything untouched.
    if (!isSure) return
    // `remove` takes a list of ids, hence the array around a single one. The page then goes to the
    // list without waiting for the deletion to end.
    remove.mutate([id])
    void navigate(assetList.href)
  }
  // For changes of status without a dialog. The note is sent as an explicit null, since nobody was
  // asked for one.
  const setStatus = (next: string) => update.mutate({ id, status: next, status_note: null })
  // In both `save` functions `id` comes after the spread, so a change can never redirect the write
  // to another asset. The details use `mutateAsync` because their editors expect a promise; the
  // files expect nothing back, so `mutate` is enough.
  return (
    <RecordPage
      kind="fixed_asset"
      id={id}
      title={asset_name}
      mark={<Avatar name={asset_name} size={36} shape="square" />}
      list={assetList}
      readPage={(state) => queryClient.fetchQuery(assetsPageQuery(workspaceId, state, selectedEntityId))}
      actions={
        isOpen && (
          <>
            {!isWorking && (
              <Button icon={CircleCheck} loading={update.isPending} onClick={() => setStatus('active')}>
                {t('activate', 'Mark as active')}
              </Button>
            )}
            <Button icon={Wrench} onClick={() => setOpened('service')}>
              {t('service.record', 'Record maintenance')}
            </Button>
          </>
        )
      }
      menu={
        canEdit
          ? [
              isOpen &&
                status !== 'broken' && {
                  label: t('markBroken', 'Mark as broken'),
                  icon: TriangleAlert,
                  // Opens a dialog and changes nothing yet; the entries for selling and disposing
                  // work the same way.
                  onSelect: () => setOpened('broken'),
                },
              isOpen &&
                isWorking && {
                  label: t('toMaintenance', 'Send to maintenance'),
                  icon: Wrench,
                  // Takes effect at once, without a dialog. Afterwards `isWorking` is false, so
                  // this entry disappears.
                  onSelect: () => setStatus('under_maintenance'),
                },
              isOpen && { label: t('sell', 'Mark as sold'), icon: HandCoins, onSelect: () => setOpened('sell') },
              status !== 'disposed' && {
                label: t('dispose', 'Dispose'),
                icon: Ban,
                onSelect: () => setOpened('dispose'),
              },
              status !== 'disposed' && {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                danger: true,
                // `void` marks the promise as deliberately not awaited, as the menu has no use for
                // the result.
                onSelect: () => void askToDelete(),
              },
            ]
          : undefined
      }
      details={
        <AssetDetails asset={asset} save={isOpen ? (changes) => update.mutateAsync({ ...changes, id }) : undefined} />
      }
    >
      <div className="grid gap-8">
        <AssetWorth asset={asset} />
        <AssetMaintenance asset={asset} onAdd={isOpen ? () => setOpened('service') : undefined} />
        <AssetLife asset={asset} />
        <AssetFiles asset={asset} save={isOpen ? (changes) => update.mutate({ ...changes, id }) : undefined} />
      </div>
      {opened === 'service' && <NewMaintenance asset={asset} onClose={close} />}
      {opened === 'broken' && <BreakAsset asset={asset} onClose={close} />}
      {opened === 'sell' && <SellAsset asset={asset} onClose={close} />}
      {opened === 'dispose' && <DisposeAsset asset={asset} onClose={close} />}
    </RecordPage>
  )
}
