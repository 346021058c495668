import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import type { BrandAssetBinding } from '~/modules/brand/services/templateFields/templateField'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { assetsKey, assetsQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { snippetText } from '~/shared/brand/assets/snippetText'
import { Select } from '~/shared/ui/Select'

type Props = {
  binding: BrandAssetBinding
  value: string
  onPick: (text: string) => void
  disabled?: boolean
}

/** All saved texts that a field may take: of all folders, of some with those below, or single ones. */
function useSavedTexts({ scope, folder_ids, asset_ids = [] }: BrandAssetBinding) {
  const place = useAssetPlace()
  const isOfSome = scope === 'assets'
  const single = useQuery({
    ...backendQuery([...assetsKey('brand', place), 'chosen', ...asset_ids], () =>
      backendClient.from('brand_hub_assets').select().in('id', asset_ids).order('name'),
    ),
    enabled: isOfSome && place.workspaceId !== '',
  })
  const within = scope === 'folders' ? folder_ids : undefined
  const listed = assetsQuery('brand', place, 'text', undefined, within)
  const list = useInfiniteQuery({ ...listed, enabled: !isOfSome && place.workspaceId !== '' && place.userId !== '' })
  const { hasNextPage, isFetchingNextPage, isFetchNextPageError, fetchNextPage } = list
  const isMore = hasNextPage && !isFetchingNextPage && !isFetchNextPageError
  // There is no place for "more" in a menu.
  useEffect(() => {
    if (isMore) void fetchNextPage()
  }, [isMore, fetchNextPage])
  return isOfSome
    ? { texts: single.data ?? [], isPending: single.isPending }
    : { texts: (list.data?.pages ?? []).flatMap(({ data }) => data), isPending: list.isPending }
}

/** The saved texts of the brand that belong into a field. */
export function SavedTextPicker({ binding, value, onPick, disabled }: Props) {
  const { t } = useTranslation('studio')
  const { texts, isPending } = useSavedTexts(binding)
  const options = texts.map((asset) => {
    const text = snippetText(asset)
    return { value: asset.id, label: text.replaceAll(/\s+/g, ' '), text }
  })
  return (
    <Select
      hideLabel
      label={t('templates.chooseTextSnippet', 'Choose saved text…')}
      placeholder={
        isPending
          ? t('templates.loadingTextSnippets', 'Loading saved text…')
          : options.length === 0
            ? t('templates.noTextSnippets', 'No saved text in this folder')
            : t('templates.chooseTextSnippet', 'Choose saved text…')
      }
      disabled={disabled || isPending || options.length === 0}
      options={options}
      value={options.find(({ text }) => text === value)?.value}
      onChange={(id) => onPick(options.find((option) => option.value === id)?.text ?? '')}
    />
  )
}
