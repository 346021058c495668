import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { TextLink } from '~/shared/ui/TextLink'
import { useFontsLoaded } from '~/shared/fonts/useFontsLoaded'
import { BrandCardsSkeleton, BrandPicture, MoreCount, paintOf } from './BrandSectionCard'
import { slotsOf } from './slots'
import { type CompanyPalette, useCompanyBrand } from './useCompanyBrand'
import { useResponsiveColumnCount } from './useResponsiveColumnCount'

const hub = '/brand/hub'

type SectionProps = {
  label: string
  section: string
  /** What is said where there is nothing. */
  empty: string | false
  /** How many stand behind the last tile. */
  more: number
  children: ReactNode
}

function CompanyBrandSection({ label, section, empty, more, children }: SectionProps) {
  const { t } = useTranslation('studio')
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const href = `${hub}?section=${section}`
  return (
    <section aria-label={label} className="min-w-0 rounded-lg border bg-card p-4">
      <h3 className="mb-3 text-sm font-medium">
        <TextLink isPlain to={href}>
          {label}
        </TextLink>
      </h3>
      {empty ? (
        <p className="text-sm text-muted-foreground">
          {empty} {canEdit && <TextLink to={href}>{t('templates.manageInBrandHub', 'Manage in Brand Hub →')}</TextLink>}
        </p>
      ) : (
        <div className="flex min-w-0 flex-wrap items-center gap-2">
          {children}
          {more > 0 && (
            <Link
              to={href}
              aria-label={t('templates.brandMore', '{{count}} more: {{label}}', { count: more, label })}
              className="flex size-11 items-center justify-center rounded-md bg-muted hover:bg-hover"
            >
              <MoreCount count={more} />
            </Link>
          )}
        </div>
      )}
    </section>
  )
}

/** The first colours of a palette side by side. */
const PaletteStrip = ({ colors }: CompanyPalette) => (
  <span className="flex h-12 min-w-20 flex-1 overflow-hidden rounded-md ring-1 ring-border">
    {colors.slice(0, 5).map((color) => (
      <span key={color.id} title={color.name} style={{ background: paintOf(color) }} className="flex-1" />
    ))}
    {colors.length > 5 && (
      <span className="flex flex-1 items-center justify-center bg-muted">
        <MoreCount count={colors.length - 5} />
      </span>
    )}
  </span>
)

/** The brand of the company, part by part. */
export function CompanyBrandPreview() {
  const { t } = useTranslation('studio')
  const columns = useResponsiveColumnCount()
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const { isLoading, ...brand } = useCompanyBrand()
  const palettes = slotsOf(brand.palettes, Math.min(columns, 3))
  const [fonts, logos, assets] = [
    slotsOf(brand.fonts, columns),
    slotsOf(brand.logos, columns),
    slotsOf(brand.brandAssets, columns),
  ]
  const pictureOf = useAssetPictures([...logos.shown, ...assets.shown], { isWhole: true })
  useFontsLoaded(fonts.shown.map(({ family }) => family))
  if (isLoading) return <BrandCardsSkeleton count={columns} />
  if ([palettes, fonts, logos, assets].every(({ shown }) => shown.length === 0)) {
    return (
      <p className="text-sm text-muted-foreground">
        {t('templates.noCompanyBrandAssetsFound', 'No company brand assets found.')}{' '}
        {canEdit && <TextLink to={hub}>{t('templates.setUpBrandHub', 'Set up Brand Hub →')}</TextLink>}
      </p>
    )
  }
  return (
    <div className="grid grid-cols-2 gap-4 md:grid-cols-3 xl:grid-cols-4">
      <CompanyBrandSection
        label={t('templates.brandSectionPalettes', 'Palettes')}
        section="colors"
        more={palettes.more}
        empty={
          palettes.shown.length === 0 && t('templates.brandSectionNoPalettesConfigured', 'No brand palettes configured')
        }
      >
        {palettes.shown.map((palette) => (
          <PaletteStrip key={palette.id} {...palette} />
        ))}
      </CompanyBrandSection>
      <CompanyBrandSection
        label={t('templates.brandSectionLogos', 'Logos')}
        section="logos"
        more={logos.more}
        empty={logos.shown.length === 0 && t('templates.brandSectionNoLogosUploaded', 'No logos uploaded')}
      >
        {logos.shown.map((logo) => (
          <BrandPicture key={logo.id} name={logo.name} src={pictureOf(logo)} />
        ))}
      </CompanyBrandSection>
      <CompanyBrandSection
        label={t('templates.brandSectionFonts', 'Fonts')}
        section="fonts"
        more={fonts.more}
        empty={
          fonts.shown.length === 0 &&
          t('templates.brandSectionNoTypographyConfigured', 'No brand typography configured')
        }
      >
        {fonts.shown.map(({ id, family }) => (
          <span key={id} className="min-w-20 flex-1 rounded-md bg-muted px-3 py-1.5">
            <span
              className="block truncate text-base"
              style={{ fontFamily: `"${family.replaceAll('"', '')}", sans-serif` }}
            >
              {t('templates.aaBbCc', 'Aa Bb Cc')}
            </span>
            <span className="block truncate text-xs text-muted-foreground">{family}</span>
          </span>
        ))}
      </CompanyBrandSection>
      <CompanyBrandSection
        label={t('templates.brandSectionAssets', 'Assets')}
        section="assets"
        more={assets.more}
        empty={assets.shown.length === 0 && t('templates.brandSectionNoAssetsAvailable', 'No brand assets available')}
      >
        {assets.shown.map((asset) => (
          <BrandPicture key={asset.id} name={asset.name} src={pictureOf(asset)} isFilled />
        ))}
      </CompanyBrandSection>
    </div>
  )
}
