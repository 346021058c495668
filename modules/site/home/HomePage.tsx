/*
 * Puts the home page together: the title with the way to start, the scene with the product, the
 * path of one order, three short texts and the index of products. It holds no state and passes
 * nothing to these parts, which fetch what they need themselves.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ProductIndex } from '~/modules/site/services/frame/ProductIndex'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { HomeNarrativeSections } from './HomeNarrativeSections'
import { HomeScene } from './HomeScene'
import { OrderShelf } from './OrderShelf'

export function HomePage() {
  const { t } = useTranslation('site')
  // Below the `lg` width the title stands above the text instead of beside it. The link to
  // `/everything` is hidden on the smallest screens, where only the start button is left.
  return (
    <>
      <header className="site-edge flex justify-between gap-x-16 gap-y-6 pt-14 pb-12 max-lg:flex-col lg:items-end lg:pt-16">
        <h1 className="site-title lg:max-w-[17ch]">{t('hero.title', 'One program for the whole company')}</h1>
        <div className="lg:w-85">
          <p className="site-text text-muted-foreground">
            {t(
              'hero.text',
              'Sales, invoices, design, mail, stock and payroll share the same customers, products and people.',
            )}
          </p>
          <p className="mt-6 flex flex-wrap items-center gap-5">
            <StartFree />
            <SiteLink to="/everything" className="site-link max-sm:hidden">
              {t('hero.more', 'What it can do')}
            </SiteLink>
          </p>
        </div>
      </header>
      <HomeScene />
      <OrderShelf />
      <HomeNarrativeSections />
      <ProductIndex />
    </>
  )
}
