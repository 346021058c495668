/*
 * Lays out a sign-in page around the title, text and children it is given, and dresses it for the
 * brand that useSignInBrand finds. Parts that only some brands need are loaded lazily, each in a
 * Suspense of its own, so the form can be used before they arrive. Inside a CardPreview the same
 * layout is drawn, but the tab title stays untouched and the parts from BrandParts are left out.
 */
import { Suspense, useContext, useEffect, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useSearchParams } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { classes } from '~/shared/ui/classes'
import { showPageTitle } from '~/shared/ui/pageTitle'
import { ProductLogo } from '~/shared/ui/ProductLogo'
import { AuthFoot } from './AuthFoot'
import { CardPreview } from './cardPreview'
import { useSignInBrand } from './useSignInBrand'

/**
 * Both parts come from one module, which the browser loads once however often it is imported.
 */
const brandParts = () => import('~/modules/auth/services/flows/BrandParts')
const BrandMark = lazyPart(() => brandParts().then((file) => file.BrandMark))
const BrandTiles = lazyPart(() => brandParts().then((file) => file.BrandTiles))
const BrandRegistryStyles = lazyPart(() =>
  import('~/shared/brand/BrandRegistryStyles').then((file) => file.BrandRegistryStyles),
)

type Props = {
  /** Stands above in place of the brand's own. */
  mark?: ReactNode
  title: string
  /** A sentence below the title. */
  text?: ReactNode
  children?: ReactNode
}

/** The frame of every page on the way in: paper, the mark above one column, language and help below. */
export function BrandedAuthCard({ mark: ownMark, title, text, children }: Props) {
  const { t } = useTranslation('login')
  const [query] = useSearchParams()
  const { config: brand, row } = useSignInBrand()
  const preview = useContext(CardPreview)
  // The context defaults to null, so a page without a preview around it counts as real.
  const isReal = preview === null
  useEffect(() => {
    if (isReal) showPageTitle(title, brand.name)
  }, [isReal, title, brand.name])

  // Asks only whether the address has a brand parameter, not what it says. A brand that comes from
  // pageBrand() alone still sets logo, name and styles, but brings neither BrandMark nor
  // BrandTiles.
  const isOfBrand = isReal && query.has('brand')
  // Used three ways below: alone, as the child of BrandMark, and as its fallback, so the header is
  // not empty while that loads. In dark mode the logo is turned black and then inverted to white,
  // unless the brand keeps its colours.
  const mark = brand.portalLogoUrl ? (
    <img
      src={brand.portalLogoUrl}
      alt={brand.name}
      className={classes('h-8', !brand.preserveLogoColor && 'dark:brightness-0 dark:invert')}
    />
  ) : (
    <ProductLogo size={32} />
  )
  // The page's own mark wins over the preview's, and only without either does the linked brand
  // mark show.
  return (
    <div className="flex min-h-dvh flex-col items-center bg-background px-4">
      <Suspense>{row && <BrandRegistryStyles worn={row.slug} />}</Suspense>
      <header className="pt-10 sm:pt-[12dvh]">
        {ownMark ?? preview?.mark ?? (
          <Link
            to={brand.homeUrl}
            aria-label={t('brandHome', '{{brand}} home', { brand: brand.name })}
            className="block"
          >
            {isOfBrand ? (
              <Suspense fallback={mark}>
                <BrandMark>{mark}</BrandMark>
              </Suspense>
            ) : (
              mark
            )}
          </Link>
        )}
      </header>
      <main className="w-full max-w-100 flex-1 py-8 sm:py-10">
        <h1 className="heading text-center text-2xl text-balance">{title}</h1>
        {text && <p className="mt-2 text-center text-base text-balance text-muted-foreground">{text}</p>}
        <div className="mt-8 grid grid-cols-1 gap-4">{children}</div>
        {isOfBrand && (
          <Suspense fallback={null}>
            <BrandTiles />
          </Suspense>
        )}
      </main>
      <AuthFoot />
    </div>
  )
}
