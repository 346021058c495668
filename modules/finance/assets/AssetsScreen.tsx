import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CalendarCheck, Package, Plus, Upload } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { writeMonth } from '~/shared/ui/days'
import { showToast } from '~/shared/ui/showToast'
import { useToday } from '~/shared/ui/useToday'
import { AssetBadge, assetColumns } from './assetColumns'
import { allAssets, assetList, assetStates, type AssetState } from './assets'
import { assetsPageQuery, openDepreciationQuery } from './assetsData'
import { monthBefore } from './depreciation'
import { ImportAssets } from './ImportAssets'
import { NewAssetDialog } from './NewAssetDialog'
import { useAssetRights, useAssetSteps } from './useAssets'

/** What the company keeps for years, and what it is worth. */
export function AssetsScreen() {
  const { t, i18n } = useTranslation('equipment')
  const control = useRecordList(assetList)
  const { state, setFilter, openNew, closeNew, showNewest, newWith } = control
  const { selectedEntityId } = useSelectedEntity()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const page = useQuery(assetsPageQuery(workspaceId, state, selectedEntityId))
  const { canEdit } = useAssetRights()
  const { postDepreciation, nothingLeft } = useAssetSteps()
  const [isImporting, setImporting] = useState(false)
  const period = monthBefore(useToday())
  const ask = async () => {
    const open = await queryClient.fetchQuery(openDepreciationQuery(workspaceId, period)).catch(() => undefined)
    if (open?.length === 0) return showToast({ kind: 'info', title: nothingLeft(period) })
    const first = open?.map(({ first_period }) => first_period).toSorted()[0]
    const question = t(
      'depreciation.askText',
      'Post depreciation journal for {{period}}? This is idempotent — re-running for the same month will be blocked.',
      { period: writeMonth(period, i18n.language) },
    )
    const missed =
      first &&
      first < period &&
      t('depreciation.missed', 'Months missed since {{first}} are posted as well, each with an entry of its own.', {
        first: writeMonth(first, i18n.language),
      })
    const isSure = await askToConfirm({
      title: t('depreciation.ask', 'Post depreciation?'),
      text: [question, missed].filter(Boolean).join(' '),
      action: t('depreciation.post', 'Post depreciation'),
      danger: false,
    })
    if (isSure) postDepreciation.mutate(period)
  }
  const add = canEdit && <HeaderButton icon={Plus} label={t('newTitle', 'New Asset')} onClick={() => openNew()} />
  return (
    <Page
      title={t('nav:fixedAssets', 'Fixed Assets')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <CompanyChoice />
          {canEdit && (
            <>
              <IconButton icon={Upload} label={t('import.title', 'Import assets')} onClick={() => setImporting(true)} />
              <IconButton
                icon={CalendarCheck}
                label={t('depreciation.post', 'Post depreciation')}
                loading={postDepreciation.isPending}
                onClick={() => void ask()}
              />
            </>
          )}
          {add}
        </>
      }
    >
      <StatePills
        counts={{}}
        states={assetStates}
        all={allAssets}
        value={(state.filters.status?.[0] ?? 'all') as 'all' | AssetState}
        onChange={(next) => setFilter('status', next === 'all' ? [] : [next])}
      />
      <ListBar control={control} searchLabel={t('search', 'Search assets')} columns={assetColumns} />
      <RecordTable
        control={control}
        query={page}
        columns={assetColumns}
        label={t('nav:fixedAssets', 'Fixed Assets')}
        nameOf={({ asset_name }) => asset_name}
        listRow={({ id, asset_name, asset_code, assigned_to_name, status }) => ({
          href: `${assetList.href}/${id}`,
          mark: <Avatar name={asset_name} size={36} shape="square" />,
          title: asset_name,
          detail: [asset_code, assigned_to_name].filter(Boolean).join(' · '),
          badge: <AssetBadge status={status} />,
        })}
        empty={
          <EmptyState
            icon={Package}
            title={t('empty', 'No fixed assets yet')}
            text={t('emptyText', 'Register machines, vans and furniture to see what they are worth and who has them')}
            actions={add}
          />
        }
        noMatch={t('noMatch', 'No assets match')}
        failed={t('failed', 'Fixed assets could not be loaded')}
      />
      {newWith !== undefined && <NewAssetDialog onClose={closeNew} onCreated={showNewest} />}
      {isImporting && <ImportAssets onClose={() => setImporting(false)} />}
    </Page>
  )
}
