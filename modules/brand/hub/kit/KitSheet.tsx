/*
 * Lays out a kit's draft in rows, both for reading and for editing. Whether `onChange` is given
 * decides which: each editable part then gets a callback that wraps its new value as a partial
 * draft, for the caller to merge. Logos and combinations are drawn from the assets whose ids the
 * draft holds, while colors, fonts and text styles come from the draft itself.
 */
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { mapColorCombinations } from '~/shared/brand/kitLooks'
import { CombinationCard } from '~/modules/brand/hub/library/CombinationCard'
import { classes } from '~/shared/ui/classes'
import { KitColors } from './KitColors'
import type { KitDraft } from './kitDraft'
import { KitFonts } from './KitFonts'
import { KitLogos } from './KitLogos'
import { KitTextStyles } from './KitTextStyles'

export type KitAsset = Pick<BrandAssetRow, 'id' | 'name' | 'asset_class' | 'file_url' | 'mime_type' | 'data'>

type Props = {
  kit: KitDraft
  /** Undefined until they are known. */
  assets: KitAsset[] | undefined
  /** The sheet is edited: each part shows how. */
  onChange?: (change: Partial<KitDraft>) => void
}

/** A brand kit on one page: logos, colours, typefaces, text styles and combinations. */
export function KitSheet({ kit, assets = [], onChange }: Props) {
  const { t } = useTranslation('brand')
  // Filtering by the ids of the draft makes an asset that was taken out disappear at once, before
  // anything is saved. An id that `assets` does not contain adds nothing here.
  const shown = assets.filter(({ id }) => kit.assetIds.includes(id))
  // KitAsset has no tags, so they are filled in as null for the mapping.
  const combinations = mapColorCombinations(
    shown.filter(({ asset_class }) => asset_class === 'color_combination').map((asset) => ({ ...asset, tags: null })),
  )
  // Fonts and text styles have no row while they are empty, except during an edit, when the row is
  // needed to add the first one. Combinations get no callback and so are only shown. `tools` is
  // the number of buttons to leave room for: on wide pages SheetTools is positioned absolutely and
  // adds no height, so without the minimum height an empty row would let them run into the next
  // one.
  return (
    <div className="grid gap-9">
      <Row name={t('kit.logo', 'Logo')} tools={onChange && 1}>
        <KitLogos
          assets={shown}
          assetIds={kit.assetIds}
          onChange={onChange && ((assetIds) => onChange({ assetIds }))}
        />
      </Row>
      <Row name={t('sections.colors', 'Colors')} tools={onChange && 2}>
        <KitColors colors={kit.colors} onChange={onChange && ((colors) => onChange({ colors }))} />
      </Row>
      {(kit.fonts.length > 0 || onChange) && (
        <Row name={t('kit.typefaces', 'Fonts')} tools={onChange && 1}>
          <KitFonts fonts={kit.fonts} onChange={onChange && ((fonts) => onChange({ fonts }))} />
        </Row>
      )}
      {(kit.textStyles.length > 0 || onChange) && (
        <Row name={t('kit.textStyles', 'Text styles')} tools={onChange && 1}>
          <KitTextStyles
            styles={kit.textStyles}
            colors={kit.colors}
            onChange={onChange && ((textStyles) => onChange({ textStyles }))}
          />
        </Row>
      )}
      {combinations.length > 0 && (
        <Row name={t('kit.combinations', 'Combinations')}>
          <ul className="grid gap-3 md:grid-cols-2">
            {combinations.map((combination) => (
              <li key={combination.id}>
                <CombinationCard combination={combination} />
              </li>
            ))}
          </ul>
        </Row>
      )}
    </div>
  )
}

/** With tools below its name a row has room for them, also while it is empty. */
const Row = ({ name, tools, children }: { name: string; tools?: 1 | 2; children: ReactNode }) => (
  <section
    aria-label={name}
    className={classes(
      'relative grid gap-y-3 lg:grid-cols-[128px_minmax(0,1fr)]',
      tools && { 1: 'lg:min-h-16', 2: 'lg:min-h-24' }[tools],
    )}
  >
    <h3 className="text-sm text-muted-foreground lg:pt-2">{name}</h3>
    <div className="min-w-0">{children}</div>
  </section>
)
