import { siteCategories, type SiteCategory, type SiteCompetitor } from './categories'

export const comparisonPath = (category: Pick<SiteCategory, 'slug'>, competitor: Pick<SiteCompetitor, 'slug'>) =>
  `/compare/${category.slug}/${competitor.slug}-vs-zorvex`

const normalized = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/-$/, '')

/** Where a comparison stands that old links know by the name of the other tool alone. */
export function legacyComparisonPath(name: string): string {
  const wanted = normalized(name)
  for (const category of siteCategories)
    for (const competitor of category.competitors)
      if (competitor.slug === wanted || normalized(competitor.name) === wanted)
        return comparisonPath(category, competitor)
  return '/compare'
}
