import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { usePersonalBrandSummary } from '~/shared/brand/usePersonalBrandSummary'
import { useFontsLoaded } from '~/shared/fonts/useFontsLoaded'
import { BrandCardsSkeleton, BrandPicture, BrandSectionCard, MoreCount, paintOf } from './BrandSectionCard'

const kitPage = '/brand/my-brand'

/** One's own brand, part by part. */
export function PersonalBrandSections() {
  const { t } = useTranslation('studio')
  const { colors, logos, fonts, brandAssets, isLoading } = usePersonalBrandSummary()
  const shown = [...logos.slice(0, 3), ...brandAssets.slice(0, 3)]
  const pictureOf = useAssetPictures(shown, { isWhole: true })
  const families = fonts.slice(0, 2).map(({ family }) => family)
  useFontsLoaded(families)
  if (isLoading) return <BrandCardsSkeleton count={4} />
  const isEmpty = [colors, logos, fonts, brandAssets].every((section) => section.length === 0)
  return (
    <>
      {isEmpty && (
        <p className="mb-3 text-sm text-muted-foreground">
          {t(
            'templates.noBrandAssetsFoundStartByAddingColorsLog',
            'No brand assets found. Start by adding colors, logos, or fonts.',
          )}
        </p>
      )}
      <div className="grid grid-cols-2 gap-4 md:grid-cols-4">
        <BrandSectionCard
          label={t('templates.brandSectionColors', 'Colors')}
          href={`${kitPage}?section=colors`}
          empty={colors.length === 0 ? t('templates.brandSectionAddColors', 'Add colors') : undefined}
        >
          {colors.slice(0, 6).map((color) => (
            <span
              key={color.id}
              title={color.name}
              style={{ background: paintOf(color) }}
              className="size-6 shrink-0 rounded-full ring-1 ring-border"
            />
          ))}
          {colors.length > 6 && <MoreCount count={colors.length - 6} />}
        </BrandSectionCard>
        <BrandSectionCard
          label={t('templates.brandSectionLogos', 'Logos')}
          href={`${kitPage}?section=logos`}
          empty={logos.length === 0 ? t('templates.brandSectionUploadLogo', 'Upload logo') : undefined}
        >
          {logos.slice(0, 3).map((logo) => (
            <BrandPicture key={logo.id} name={logo.name} src={pictureOf(logo)} />
          ))}
          {logos.length > 3 && <MoreCount count={logos.length - 3} />}
        </BrandSectionCard>
        <BrandSectionCard
          label={t('templates.brandSectionFonts', 'Fonts')}
          href={`${kitPage}?section=fonts`}
          empty={fonts.length === 0 ? t('templates.brandSectionAddTypography', 'Add typography') : undefined}
        >
          {families.map((family) => (
            <span key={family} className="flex min-w-0 items-baseline gap-2">
              <span className="text-xl" style={{ fontFamily: `"${family.replaceAll('"', '')}"` }}>
                Aa
              </span>
              <span className="truncate text-xs text-muted-foreground">{family}</span>
            </span>
          ))}
        </BrandSectionCard>
        <BrandSectionCard
          label={t('templates.brandSectionAssets', 'Assets')}
          href={`${kitPage}?section=assets`}
          empty={brandAssets.length === 0 ? t('templates.brandSectionAddAssets', 'Add assets') : undefined}
        >
          {brandAssets.slice(0, 3).map((asset) => (
            <BrandPicture key={asset.id} name={asset.name} src={pictureOf(asset)} isFilled />
          ))}
          {brandAssets.length > 3 && <MoreCount count={brandAssets.length - 3} />}
        </BrandSectionCard>
      </div>
    </>
  )
}
