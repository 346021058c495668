import { Amount, ShortDay } from '~/modules/finance/services/cells'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge } from '~/shared/records/states'
import { RecordLink } from '~/shared/ui/RecordLink'
import { useToday } from '~/shared/ui/useToday'
import { assetList, assetState, assetStates } from './assets'
import type { Asset } from './assetsData'
import { computeDepreciationToDate } from './depreciation'

export const AssetBadge = ({ status }: { status: string }) => (
  <StateBadge states={assetStates} state={assetState(status)} stored={status} />
)

/** What an asset is worth today; nothing once it is out of the books. */
export function AssetValue({ asset }: { asset: Asset }) {
  const currency = asset.currency ?? 'USD'
  const { currentValue } = computeDepreciationToDate(asset, useToday())
  return <Amount value={asset.status === 'disposed' ? asset.current_value : currentValue} currency={currency} />
}

export const assetColumns: RecordColumn<Asset>[] = [
  {
    id: 'asset_name',
    label: text('equipment:name', 'Name'),
    sort: 'asset_name',
    width: 220,
    grow: 2,
    cell: ({ id, asset_name }) => (
      <span className="font-medium">
        <RecordLink name={asset_name} href={`${assetList.href}/${id}`} hasMark={false} />
      </span>
    ),
  },
  {
    id: 'asset_code',
    label: text('equipment:code', 'Code'),
    sort: 'asset_code',
    width: 104,
    grow: 0,
    cell: ({ asset_code }) => asset_code,
  },
  {
    id: 'status',
    label: text('equipment:status', 'Status'),
    sort: 'status',
    width: 172,
    grow: 0,
    cell: ({ status }) => <AssetBadge status={status} />,
  },
  {
    id: 'holder',
    label: text('equipment:holder', 'Held by'),
    sort: 'assigned_to_name',
    width: 140,
    cell: ({ assigned_to_name }) => assigned_to_name,
  },
  {
    id: 'purchase_date',
    label: text('equipment:bought', 'Bought'),
    sort: 'purchase_date',
    width: 120,
    grow: 0,
    cell: ({ purchase_date }) => <ShortDay day={purchase_date} />,
  },
  {
    id: 'value',
    label: text('equipment:value', 'Value today'),
    width: 136,
    grow: 0,
    isEnd: true,
    stays: true,
    cell: (asset) => <AssetValue asset={asset} />,
  },
]
