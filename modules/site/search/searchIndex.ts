import type { Translate } from '~/packages/core/translations'
import { allPages } from '~/modules/site/services/allPages'
import type { SitePage } from '~/modules/site/services/sitePage'

export type SiteSearchEntry = {
  group: NonNullable<SitePage['group']>
  /** As it is shown. */
  label: string
  /** Further words that find it. */
  keywords: string
  href: string
}

/** What people look for most comes first. */
const groups = ['Products', 'Pages', 'Categories', 'Competitors'] as const

export function buildSiteSearchIndex(t: Translate): SiteSearchEntry[] {
  return groups.flatMap((group) =>
    allPages
      .filter((page) => page.group === group && !page.isHidden)
      .map((page) => {
        const { title, keywords = '' } = page.describe(t)
        return { group, label: title, keywords: `${keywords} ${page.keywords ?? ''}`, href: page.path }
      }),
  )
}
