import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import type { BrandAssetBinding } from '~/modules/brand/services/templateFields/templateField'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { assetsQuery, foldersQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { snippetText } from '~/shared/brand/assets/snippetText'
import { isInFolders } from '~/shared/drawing/permissions/ruleChoices'
import { Select } from '~/shared/ui/Select'

type Props = {
  binding: BrandAssetBinding
  value: string
  onPick: (text: string) => void
  disabled?: boolean
}

/** The saved texts of the brand that belong into a field. */
export function SavedTextPicker({ binding, value, onPick, disabled }: Props) {
  const { t } = useTranslation('studio')
  const place = useAssetPlace()
  const { data, isPending } = useInfiniteQuery(assetsQuery('brand', place, 'text'))
  const { data: folders = [] } = useQuery({ ...foldersQuery('brand', place), enabled: binding.scope === 'folders' })
  const { scope, folder_ids = [], asset_ids = [] } = binding
  const isMeant = ({ id, folder_id }: { id: string; folder_id: string | null }) =>
    scope === 'all' || (scope === 'assets' ? asset_ids.includes(id) : isInFolders(folders, folder_id, folder_ids))
  const texts = (data?.pages ?? []).flatMap((page) => page.data).filter(isMeant)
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
