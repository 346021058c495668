/*
 * Presents one category of the site: what it offers, its products, the tools it is compared with,
 * questions, and cards for three further categories. The category arrives as it stands in the
 * site's data and is localized here for display. The original object is still needed to find its
 * place among the others.
 */
import { Check } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { siteCategories, type SiteCategory } from '~/modules/site/services/data/categories'
import { localizeCategory, localizeProduct } from '~/modules/site/services/data/localize'
import { siteProducts } from '~/modules/site/services/data/products'
import { comparisonPath } from '~/modules/site/services/data/slugs'
import { CompactCategoryCard } from '~/modules/site/services/frame/CategoryCard'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { ProductPicture } from '~/modules/site/services/frame/Plate'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { SiteLink, useLocalizedPath } from '~/modules/site/services/SitePlace'
import { Questions } from './Questions'

export function CategoryPage({ category }: { category: SiteCategory }) {
  const { t } = useTranslation('site')
  const localizedPath = useLocalizedPath()
  const { slug, displayName, tagline, description, uniqueIntro, zorvexFeatures, faq, competitors } =
    localizeCategory(category)
  // Products are matched by the slug of the category and localized only after that. The first
  // match also supplies the picture at the top; a category without products has no picture.
  const products = siteProducts.filter((product) => product.category === slug).map(localizeProduct)
  // indexOf compares identity, so this must be the very object from siteCategories. A copy would
  // give -1, and the cards would then show the first three categories.
  const place = siteCategories.indexOf(category)
  // The remainder leads from the end back to the beginning: with 10 categories and place 8 the
  // cards show 9, 0 and 1. At least four categories are needed, or the page would link to itself.
  // The remainder stays within the list, which is what the exclamation mark relies on.
  const next = [1, 2, 3].map((step) => siteCategories[(place + step) % siteCategories.length]!)
  return (
    <>
      <PageTop
        above={displayName}
        title={tagline}
        text={uniqueIntro ?? description}
        end={products[0] && <ProductPicture slug={products[0].slug} />}
      >
        <StartFree />
      </PageTop>
      <PagePart title={t('pages.category.does', 'What it does here')}>
        <ul className="grid gap-x-16 gap-y-4 md:grid-cols-2">
          {zorvexFeatures.map((feature) => (
            <li key={feature} className="site-text flex gap-3 border-t pt-4">
              <Check size={18} aria-hidden className="mt-1 shrink-0 text-green-text" /> {feature}
            </li>
          ))}
        </ul>
        <p className="mt-10 flex flex-wrap gap-x-8 gap-y-3">
          {products.map((product) => (
            <SiteLink key={product.slug} to={`/products/${product.slug}`} className="site-link">
              {product.name}
            </SiteLink>
          ))}
        </p>
      </PagePart>
      <PagePart title={t('pages.category.now', 'What do you use now?')}>
        <ul className="grid gap-8 md:grid-cols-2">
          {competitors.map((competitor) => (
            <li key={competitor.slug}>
              <SiteLink to={comparisonPath(category, competitor)} className="site-name hover:underline">
                {competitor.name}
              </SiteLink>
              <p className="site-text mt-1 text-muted-foreground">{competitor.description}</p>
            </li>
          ))}
        </ul>
      </PagePart>
      <PagePart id="faq" title={t('faq.title', 'Questions')}>
        <Questions of={faq} />
      </PagePart>
      <div className="site-edge grid gap-x-8 pb-16 md:grid-cols-3">
        {next.map((cat) => (
          <CompactCategoryCard key={cat.slug} cat={cat} localizedPath={localizedPath} />
        ))}
      </div>
    </>
  )
}
