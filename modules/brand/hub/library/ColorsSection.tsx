import { useQuery } from '@tanstack/react-query'
import { Blend, Palette, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { type BrandColor, brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { AddToKit } from '~/modules/brand/hub/details/AddToKit'
import { KitButton } from '~/modules/brand/hub/details/KitButton'
import { HubFrame } from '~/modules/brand/hub/HubFrame'
import { KitColors } from '~/modules/brand/hub/kit/KitColors'
import { useColorsInKits } from '~/modules/brand/hub/kit/useColorsInKits'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { useUseWarning } from '~/shared/brand/uses/useUseText'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { searchQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { mapColorCombinations } from '~/shared/brand/kitLooks'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { holdsWords } from '~/shared/ui/optionSearch'
import { useSettledText } from '~/shared/records/useSettledText'
import { SearchField } from '~/shared/ui/SearchField'
import { QueryView } from '~/shared/ui/QueryView'
import { TextLink } from '~/shared/ui/TextLink'
import { CombinationCard } from './CombinationCard'
import { CombinationDialog } from './CombinationDialog'
import { PaletteDialog } from './PaletteDialog'

const classes = 'color_palette,color_combination'

type Opened = { make: 'palette'; asset?: BrandAssetRow } | { make: 'combination' }

/** The colours of the kits, palettes beside them, and colours that go together. */
export function ColorsSection() {
  const { t } = useTranslation('brand')
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const [search, setSearch] = useState('')
  const words = search.trim()
  const list = useBrandAssetList(classes)
  const found = useQuery(searchQuery('brand', useAssetPlace(), words, classes))
  const query = words ? found : list
  const { kits, holds, toggle } = useColorsInKits()
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  const assets: BrandAssetRow[] | undefined = query.data
  const isMeant = (text: string) => holdsWords(text, words)
  const palettes = assets?.filter(({ asset_class }) => asset_class === 'color_palette') ?? []
  const inPalettes = new Set(palettes.flatMap(({ data }) => brandColorsOf(data).map(({ hex }) => hex.toLowerCase())))
  // A kit whose colors all stand in palettes would show them twice.
  const ofKits = kits
    .map(({ id, name, colors }) => ({ id, name, colors: brandColorsOf(colors) }))
    .filter(({ colors }) => colors.some(({ hex }) => !inPalettes.has(hex.toLowerCase())))
    .filter(({ name, colors }) => isMeant(name) || colors.some((color) => isMeant(color.name)))
  const combined = assets?.filter(({ asset_class }) => asset_class === 'color_combination') ?? []
  const menuOf = (asset: BrandAssetRow, isPalette: boolean) => (
    <AssetMenu asset={asset} onEdit={isPalette ? () => setOpened({ make: 'palette', asset }) : undefined} />
  )
  const entriesOf = (color: BrandColor): MenuEntry[] =>
    kits.map((kit) => ({
      label: t('kit.has', 'In “{{name}}”', { name: kit.name }),
      checked: holds(kit, [color]),
      onSelect: () => toggle.mutate({ kit, colors: [color] }),
    }))
  const newCombination = t('colors.newCombination', 'New combination')
  const newPalette = t('colors.newPalette', 'New palette')
  return (
    <HubFrame
      section="colors"
      actions={
        canEdit && (
          <>
            <IconButton icon={Blend} label={newCombination} onClick={() => setOpened({ make: 'combination' })} />
            <HeaderButton icon={Plus} label={newPalette} onClick={() => setOpened({ make: 'palette' })} />
          </>
        )
      }
    >
      <FilterBar>
        <div className="w-52 shrink-0">
          <SearchField size="sm" label={t('colors.search', 'Search colors')} {...useSettledText(search, setSearch)} />
        </div>
      </FilterBar>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 py-6 md:px-6">
        <QueryView
          query={{ ...query, data: assets && [...ofKits, ...assets] }}
          errorTitle={t('colors.failed', 'The colors could not be loaded')}
          empty={
            words ? (
              <EmptyState
                icon={Palette}
                title={t('colors.noMatch', 'No colors match')}
                actions={<Button onClick={() => setSearch('')}>{t('common:clearSearch', 'Clear search')}</Button>}
              />
            ) : (
              <EmptyState
                icon={Palette}
                title={t('colors.none', 'No palettes yet')}
                text={t('colors.noneText', 'Keep colors for a season or a campaign beside those of your kits')}
                actions={canEdit && <Button onClick={() => setOpened({ make: 'palette' })}>{newPalette}</Button>}
              />
            )
          }
        >
          {() => (
            <div className="grid gap-9">
              {ofKits.map(({ id, name, colors }) => (
                <section key={id} aria-label={name}>
                  <h2 className="mb-3 text-sm font-semibold">
                    <TextLink isPlain to={`?kit=${id}`}>
                      {name}
                    </TextLink>
                  </h2>
                  <KitColors colors={colors} />
                </section>
              ))}
              {palettes.map((asset) => (
                <section key={asset.id} aria-label={asset.name}>
                  <div className="mb-3 flex items-center gap-2">
                    <h2 className="min-w-0 truncate text-sm font-semibold">{asset.name}</h2>
                    <span className="flex-1" />
                    {canEdit && (
                      <KitButton
                        size="sm"
                        isBusy={toggle.isPending}
                        holds={(kit) => holds(kit, brandColorsOf(asset.data))}
                        onToggle={(kit) => toggle.mutate({ kit, colors: brandColorsOf(asset.data) })}
                      />
                    )}
                    {canEdit && menuOf(asset, true)}
                  </div>
                  <KitColors colors={brandColorsOf(asset.data)} entriesOf={canEdit ? entriesOf : undefined} />
                </section>
              ))}
              {combined.length > 0 && (
                <section aria-label={t('kit.combinations', 'Combinations')}>
                  <h2 className="mb-3 text-sm font-semibold">{t('kit.combinations', 'Combinations')}</h2>
                  <ul className="grid gap-x-3 gap-y-4 md:grid-cols-2 xl:grid-cols-3">
                    {combined.map((asset) => (
                      <li key={asset.id}>
                        {mapColorCombinations([asset]).map((combination) => (
                          <CombinationCard key={asset.id} combination={combination} />
                        ))}
                        {canEdit && (
                          <span className="mt-1.5 flex justify-end gap-1">
                            <AddToKit size="sm" assetId={asset.id} />
                            {menuOf(asset, false)}
                          </span>
                        )}
                      </li>
                    ))}
                  </ul>
                </section>
              )}
              {!words && list.hasNextPage && (
                <span>
                  <Button loading={list.isFetchingNextPage} onClick={() => void list.fetchNextPage()}>
                    {t('more', 'Show more')}
                  </Button>
                </span>
              )}
            </div>
          )}
        </QueryView>
      </div>
      {opened?.make === 'palette' && <PaletteDialog asset={opened.asset} onClose={close} />}
      {opened?.make === 'combination' && <CombinationDialog onClose={close} />}
    </HubFrame>
  )
}

/** What can be done with a palette, or with colours that go together. */
function AssetMenu({ asset, onEdit }: { asset: BrandAssetRow; onEdit?: () => void }) {
  const { t } = useTranslation('brand')
  const { remove } = useHubChanges()
  const warnOfUses = useUseWarning()
  const askToRemove = async () => {
    const title = t('details.deleteTitle', 'Delete “{{name}}”?', { name: asset.name })
    const text = t('colors.deleteText', 'Editors no longer offer these colors. Designs keep theirs.')
    const uses = await warnOfUses({ assetId: asset.id })
    const action = t('common:delete', 'Delete')
    if (await askToConfirm({ title, text: `${uses} ${text}`.trim(), action, danger: true }))
      remove.mutate({ assetIds: [asset.id], folderIds: [] })
  }
  return (
    <MoreMenu
      size="sm"
      name={asset.name}
      entries={[
        onEdit && { label: t('colors.edit', 'Edit palette'), icon: Pencil, onSelect: onEdit },
        'line',
        { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: askToRemove },
      ]}
    />
  )
}
