/*
 * Lists the products under their groups, each linking to its own page. Every group is drawn twice,
 * as a folding block for narrow screens and as an open column from the `md` width on, and CSS
 * hides one of the two. No script has to measure the screen.
 */
import { ChevronDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localizeProduct } from '~/modules/site/services/data/localize'
import { productGroups, siteProducts } from '~/modules/site/services/data/products'
import { SiteLink } from '~/modules/site/services/SitePlace'

/** All products by name. On phones each group unfolds. */
export function ProductIndex() {
  const { t } = useTranslation('site')
  // Keyed by the group names in `productGroups`: a new group needs its heading here as well.
  const names = {
    sell: t('products.sell', 'Sell'),
    make: t('products.make', 'Make'),
    run: t('products.run', 'Run'),
    people: t('products.people', 'People'),
    together: t('products.together', 'Together'),
  }
  return (
    <nav
      id="products"
      aria-label={t('aria.productModules', 'Product modules')}
      className="site-edge grid scroll-mt-16 gap-x-8 py-10 md:grid-cols-3 md:gap-y-12 md:py-24 lg:grid-cols-5"
    >
      {productGroups.map((group) => {
        // Keeps the order of `siteProducts` within a group. A group without products would still
        // show its heading, with a count of 0.
        const products = siteProducts.filter((product) => product.group === group).map(localizeProduct)
        // Built once and placed in both blocks, so the two can't drift apart.
        const links = products.map(({ slug, name }) => (
          <li key={slug}>
            <SiteLink to={`/products/${slug}`} className="block py-1.5 text-lg hover:underline">
              {name}
            </SiteLink>
          </li>
        ))
        return (
          <div key={group} className="max-md:border-b">
            <details className="group md:hidden">
              <summary className="flex cursor-pointer list-none items-center py-4">
                <span className="site-name flex-1">{names[group]}</span>
                <span className="tnum me-2 text-lg text-muted-foreground">{products.length}</span>
                <ChevronDown size={18} aria-hidden className="group-open:rotate-180" />
              </summary>
              <ul className="pb-4">{links}</ul>
            </details>
            <h2 className="heading mb-3 text-3xl max-md:hidden">{names[group]}</h2>
            <ul className="max-md:hidden">{links}</ul>
          </div>
        )
      })}
    </nav>
  )
}
