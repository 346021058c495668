import { ImagePlus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOpenAsset } from '~/modules/brand/hub/details/useOpenAsset'
import { useBrandPictures } from '~/modules/brand/hub/useBrandPictures'
import { IconButton } from '~/shared/ui/IconButton'
import { Button } from '~/shared/ui/Button'
import type { KitAsset } from './KitSheet'
import { LogoChoice } from './LogoChoice'
import { LogoGround } from './LogoGround'
import { SheetTools } from './SheetTools'

type Props = {
  /** Those of the kit, of any class. */
  assets: KitAsset[]
  assetIds: string[]
  onChange?: (assetIds: string[]) => void
}

/** The logos of a kit, each on the ground that it was made for. */
export function KitLogos({ assets, assetIds, onChange }: Props) {
  const { t } = useTranslation('brand')
  const { open } = useOpenAsset()
  const [isChoosing, setChoosing] = useState(false)
  /** Chosen a moment ago, and not yet in the kit. */
  const [added, setAdded] = useState<KitAsset[]>([])
  const known = [...assets, ...added.filter(({ id }) => assetIds.includes(id) && !assets.some((one) => one.id === id))]
  const logos = known.filter(({ asset_class }) => asset_class === 'logo')
  const pictureOf = useBrandPictures(logos)
  return (
    <>
      {onChange && (
        <SheetTools>
          <Button size="sm" icon={ImagePlus} onClick={() => setChoosing(true)}>
            {t('kit.addLogo', 'Add logo')}
          </Button>
        </SheetTools>
      )}
      <ul data-tour="brand-logos" className="grid gap-3 sm:grid-cols-[repeat(auto-fit,minmax(190px,1fr))]">
        {logos.map((logo) => (
          <li key={logo.id} className="relative h-48 max-sm:h-40">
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
                  label={t('kit.removeLogo', 'Take {{name}} out of the kit', { name: logo.name })}
                  onClick={() => onChange(assetIds.filter((id) => id !== logo.id))}
                />
              </span>
            )}
          </li>
        ))}
      </ul>
      {logos.length === 0 && !onChange && (
        <p className="text-sm text-muted-foreground">{t('kit.noLogos', 'This kit has no logo yet')}</p>
      )}
      {isChoosing && (
        <LogoChoice
          without={assetIds}
          onChoose={(logo) => {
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
