/*
 * Shows the logos of a kit as tiles on a ground that LogoGround draws. For reading, a click opens
 * the asset; with `onChange` that click is disabled, and each tile gets a button to remove it
 * while a tool opens the choice of further logos. The kit itself is only a list of ids owned by
 * the caller, so a logo just chosen is also remembered here until it arrives among `assets`.
 */
import { X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandFile } from '~/modules/brand/services/brandFile'
import { useOpenAsset } from '~/modules/brand/hub/details/useOpenAsset'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import type { KitAsset } from './KitSheet'
import { LogoChoice } from './LogoChoice'
import { LogoGround } from './LogoGround'
import { SheetTools } from './SheetTools'

type Props = {
  /** Those of the kit, of any class. */
  assets: KitAsset[]
  /**
   * Can hold ids of assets that are not logos. Adding and removing therefore start from this whole
   * list, not from the logos shown, or the others would be lost.
   */
  assetIds: string[]
  onChange?: (assetIds: string[]) => void
}

/** A sign alone needs less room than one with a name. */
function isSquare({ data, file_url }: KitAsset): boolean {
  // A file without known measures counts as 0 by 0 and is not square, so it gets the wider tile
  // that can grow.
  const { width = 0, height = 0 } = brandFile({ data, file_url })
  // At a height of 100, a width of 130 is below the limit of 140 and counts as square, 150 does
  // not. Upright signs pass as well, since only the width is limited.
  return width > 0 && width < height * 1.4
}

/** The logos of a kit, each on the ground that it was made for. */
export function KitLogos({ assets, assetIds, onChange }: Props) {
  const { t } = useTranslation('brand')
  const { open } = useOpenAsset()
  const [isChoosing, setChoosing] = useState(false)
  /** Chosen a moment ago, and not yet in the kit. */
  const [added, setAdded] = useState<KitAsset[]>([])
  // A chosen logo is taken from `added` only while its id is in the kit and `assets` lacks it. The
  // first test lets it vanish when it is removed again, the second keeps it from appearing twice,
  // with the same key, once the caller has loaded it.
  const known = [...assets, ...added.filter(({ id }) => assetIds.includes(id) && !assets.some((one) => one.id === id))]
  const logos = known.filter(({ asset_class }) => asset_class === 'logo')
  const pictureOf = useAssetPictures(logos)
  return (
    <>
      {onChange && (
        <SheetTools
          tools={[
            { name: t('kit.logo', 'Logo'), label: t('kit.addLogo', 'Add logo'), onClick: () => setChoosing(true) },
          ]}
        />
      )}
      <ul className="flex flex-wrap gap-3">
        {logos.map((logo) => (
          <li
            key={logo.id}
            className={classes(
              'relative h-48 max-sm:h-32 max-sm:flex-[1_1_40%] max-sm:first:h-40 max-sm:first:flex-[1_0_100%]',
              isSquare(logo) ? 'sm:flex-[0_0_180px]' : 'sm:flex-[1_1_240px]',
            )}
          >
            <button
              type="button"
              disabled={onChange !== undefined}
              aria-label={t('kit.openLogo', 'Open {{name}}', { name: logo.name })}
              onClick={() => open(logo.id)}
              className="size-full rounded-lg"
            >
              <LogoGround address={pictureOf(logo)}>
                <img src={pictureOf(logo) || undefined} alt="" className="max-h-[55%] max-w-[60%] object-contain" />
              </LogoGround>
            </button>
            {onChange && (
              <span className="absolute end-2 top-2 rounded-md bg-card shadow-sm">
                <IconButton
                  size="sm"
                  icon={X}
                  label={t('kit.removeLogo', 'Remove {{name}} from the kit', { name: logo.name })}
                  onClick={() => onChange(assetIds.filter((id) => id !== logo.id))}
                />
              </span>
            )}
          </li>
        ))}
      </ul>
      {logos.length === 0 && !onChange && (
        <p className="text-sm text-muted-foreground lg:pt-2">{t('kit.noLogos', 'This kit has no logo yet')}</p>
      )}
      {isChoosing && (
        <LogoChoice
          without={assetIds}
          onChoose={(logo) => {
            // Both steps are needed: `assetIds` gets only the id, while name, class and picture of
            // the tile come from the object kept here.
            setAdded([...added, logo])
            onChange?.([...assetIds, logo.id])
            setChoosing(false)
          }}
          onClose={() => setChoosing(false)}
        />
      )}
    </>
  )
}
