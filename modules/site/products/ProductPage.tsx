/*
 * Draws the page of one product: its headline beside a picture, its parts, what it does, further
 * features, a screen and links onward. The words come from the localized product, while slug,
 * group and category of the product as handed in decide where the links lead. neighboursOf finds
 * the products before and after it, and the category gives a tool from which the reader might
 * switch. The page keeps no state of its own, so another product only means another prop.
 */
import { ArrowLeft, ArrowRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { siteCategories } from '~/modules/site/services/data/categories'
import { localizeCategory, localizeProduct } from '~/modules/site/services/data/localize'
import { siteProducts, type SiteProduct } from '~/modules/site/services/data/products'
import { Plate, PlateParts } from '~/modules/site/services/frame/Plate'
import { Screen } from '~/modules/site/services/frame/Screen'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { SiteLink } from '~/modules/site/services/SitePlace'

/** The way of an order, which leads from one product to the next. All others lead to their neighbours. */
const orderWay = ['crm', 'esignature', 'invoicing', 'accounting']

/**
 * Looks up the place of the product in one of two lists, and takes the entries on both sides of
 * it. At an end the index falls outside the array, which gives undefined and no error: crm is at
 * 0, so before is way[-1], and after is esignature. Accounting, at 3, has invoicing before it and
 * nothing after it. The product has to come from siteProducts, because a slug that is not in the
 * list gives place -1, and after would then be the first entry.
 */
function neighboursOf({ slug, group }: SiteProduct) {
  // The products of the order way are left out even in their own group. Otherwise a neighbour
  // could lead to one of them, whose own links do not lead back. The product itself stays in, as
  // its place is searched for below.
  const others = siteProducts.filter((one) => one.group === group && !orderWay.includes(one.slug))
  // Follows the order of orderWay, not that of siteProducts, and may cross groups. A name without
  // a product leaves undefined in the list, which is why the search below asks for one?.slug.
  const way = orderWay.includes(slug) ? orderWay.map((name) => siteProducts.find((one) => one.slug === name)) : others
  const place = way.findIndex((one) => one?.slug === slug)
  return { before: way[place - 1], after: way[place + 1] }
}

export function ProductPage({ product }: { product: SiteProduct }) {
  const { t } = useTranslation('site')
  const shown = localizeProduct(product)
  // The titles of acts and the texts of features serve as React keys below, so they must differ
  // within their list, in the localized words too.
  const { name, headline, description, acts, features } = shown
  // Either side can be missing. An empty span then stands in for before, since justify-between
  // would otherwise move the link to the next product to the left edge.
  const { before, after } = neighboursOf(product)
  const category = localizeCategory(siteCategories.find(({ slug }) => slug === product.category))
  // Only the first competitor is offered, so its position in the data decides: for crm it is
  // 'Stand-alone CRM', with the address /replace/crm/stand-alone-crm. Without a category or a
  // competitor, tool is undefined and the last paragraph is left out.
  const [tool] = category?.competitors ?? []
  const alt = t('products.screen', '{{name}} in the sample company', { name })
  return (
    <>
      <div className="grid lg:min-h-[calc(100dvh-12rem)] lg:grid-cols-[2fr_3fr]">
        <header className="site-edge flex flex-col pt-14 pb-10 lg:pe-10">
          <p className="site-text text-muted-foreground">{name}</p>
          <h1 className="mt-3 site-head max-w-[12ch] xl:text-[4.75rem] xl:leading-none">{headline}</h1>
          <p className="site-text mt-6 max-w-100 text-muted-foreground max-lg:order-1">{description}</p>
          <p className="mt-8">
            <StartFree />
          </p>
          <span className="flex-1" />
          <nav
            aria-label={t('products.neighbours', 'Related products')}
            className="mt-12 flex items-center justify-between border-t pt-5 text-lg font-medium max-lg:hidden"
          >
            {before ? (
              <SiteLink to={`/products/${before.slug}`} className="flex items-center gap-2 hover:underline">
                <ArrowLeft size={16} aria-hidden /> {localizeProduct(before).name}
              </SiteLink>
            ) : (
              <span />
            )}
            {after && (
              <SiteLink to={`/products/${after.slug}`} className="flex items-center gap-2 hover:underline">
                {localizeProduct(after).name} <ArrowRight size={16} aria-hidden />
              </SiteLink>
            )}
          </nav>
        </header>
        <Plate product={shown} alt={alt} />
      </div>
      <PlateParts parts={shown.parts} />
      <section className="site-edge grid gap-x-16 gap-y-8 bg-card py-16 md:grid-cols-3 lg:py-24">
        {acts.map(([title, text]) => (
          <div key={title}>
            <h2 className="heading text-3xl">{title}</h2>
            <p className="site-text mt-1 text-muted-foreground">{text}</p>
          </div>
        ))}
      </section>
      <section className="site-edge border-t bg-card py-14">
        <h2 className="site-name">{t('products.also', 'Also included')}</h2>
        <ul className="mt-4 gap-x-16 md:columns-2 lg:columns-3">
          {features.map((feature) => (
            <li key={feature} className="site-text break-inside-avoid border-b py-3">
              {feature}
            </li>
          ))}
        </ul>
      </section>
      <div className="scene bg-card">
        <div className="mx-auto aspect-[2/1] w-[82%] max-w-300 overflow-hidden rounded-t-lg shadow-lg">
          <div className="max-md:w-[200%]">
            <Screen name={product.slug} alt={alt} />
          </div>
        </div>
        <div className="relative h-2 bg-(--table)" />
      </div>
      {category && tool && (
        <p className="site-edge flex flex-wrap items-center justify-between gap-4 bg-card py-8">
          <span className="site-name">{t('products.comingFrom', 'Coming from {{tool}}?', { tool: tool.name })}</span>
          <SiteLink to={`/replace/${category.slug}/${tool.slug}`} className="site-link flex items-center gap-2">
            {t('products.steps', 'See the steps')} <ArrowRight size={16} aria-hidden />
          </SiteLink>
        </p>
      )}
    </>
  )
}
