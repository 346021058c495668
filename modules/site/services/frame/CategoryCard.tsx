/*
 * Draws a category as a link to its page, in two sizes. Both cards translate the category first
 * and take the slug for the address from that result; the caller supplies the function that fits
 * the path to the language.
 */
import { Check } from 'lucide-react'
import type { SiteCategory } from '~/modules/site/services/data/categories'
import { localizeCategory } from '~/modules/site/services/data/localize'
import { SiteAnchor } from '~/modules/site/services/SitePlace'

type Props = { cat: SiteCategory; localizedPath: (path: string) => string }

/**
 * The full card, with a few features below the tagline. Of five features the first three are
 * shown, of two both. Their texts serve as keys, so they must differ within a category.
 */
export function CategoryCard({ cat, localizedPath }: Props) {
  const { slug, displayName, tagline, zorvexFeatures } = localizeCategory(cat)
  return (
    <SiteAnchor href={localizedPath(`/category/${slug}`)} className="group block border-t pt-5">
      <h3 className="site-name group-hover:underline">{displayName}</h3>
      <p className="text-lg text-muted-foreground">{tagline}</p>
      <ul className="mt-3 grid gap-1.5 text-lg">
        {zorvexFeatures.slice(0, 3).map((feature) => (
          <li key={feature} className="flex gap-2">
            <Check size={16} aria-hidden className="mt-1 shrink-0 text-green-text" /> {feature}
          </li>
        ))}
      </ul>
    </SiteAnchor>
  )
}

export function CompactCategoryCard({ cat, localizedPath }: Props) {
  const { slug, name, tagline } = localizeCategory(cat)
  return (
    <SiteAnchor href={localizedPath(`/category/${slug}`)} className="group block border-t py-4">
      <h3 className="site-name group-hover:underline">{name}</h3>
      <p className="text-lg text-muted-foreground">{tagline}</p>
    </SiteAnchor>
  )
}
