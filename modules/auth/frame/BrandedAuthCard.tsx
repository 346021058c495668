import { useEffect, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useSearchParams } from 'react-router'
import { resolveBrandPresentation } from '~/packages/core/hosts/brandPresentation'
import { ProductLogo } from '~/shared/ui/ProductLogo'
import { AuthFoot } from './AuthFoot'

type Props = {
  title: string
  /** A sentence below the title. */
  text?: ReactNode
  children?: ReactNode
}

/** The frame of every page on the way in: paper, the mark above one column, language and help below. */
export function BrandedAuthCard({ title, text, children }: Props) {
  const { t } = useTranslation('login')
  const [query] = useSearchParams()
  const brand = resolveBrandPresentation(query.get('brand'))
  useEffect(() => {
    document.title = `${title} · Zorvex`
  }, [title])

  return (
    <div className="flex min-h-dvh flex-col items-center bg-background px-4">
      <header className="pt-10 sm:pt-[12dvh]">
        <Link to={brand.homeUrl} aria-label={t('brandHome', '{{brand}} home', { brand: brand.name })} className="block">
          {brand.portalLogoUrl ? (
            <img src={brand.portalLogoUrl} alt={brand.name} className="h-8" />
          ) : (
            <ProductLogo size={32} />
          )}
        </Link>
      </header>
      <main className="w-full max-w-100 flex-1 py-8 sm:py-10">
        <h1 className="heading text-center text-2xl text-balance">{title}</h1>
        {text && <p className="mt-2 text-center text-base text-balance text-muted-foreground">{text}</p>}
        <div className="mt-8 grid gap-4">{children}</div>
      </main>
      <AuthFoot />
    </div>
  )
}
