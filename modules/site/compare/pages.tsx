import { siteCategories, type SiteCategory, type SiteCompetitor } from '~/modules/site/services/data/categories'
import { localizeCategory, localizeCompetitor } from '~/modules/site/services/data/localize'
import { comparisonPath } from '~/modules/site/services/data/slugs'
import { recordPages, type SitePage } from '~/modules/site/services/sitePage'

const ofCategory = (category: SiteCategory): SitePage[] => {
  const { slug } = category
  const description = () => localizeCategory(category).description
  return [
    {
      path: `/category/${slug}`,
      describe: () => ({ title: localizeCategory(category).displayName, description: description() }),
      open: () => import('./CategoryPage').then((file) => <file.CategoryPage category={category} />),
      group: 'Categories',
      changes: 'monthly',
      priority: 0.7,
      isInAllLanguages: true,
    },
    {
      path: `/best/${slug}`,
      describe: (t) => ({
        title: t('site:pages.best.title', 'How to choose: {{category}}', {
          category: localizeCategory(category).displayName,
        }),
        description: description(),
      }),
      open: () => import('./ChoicePage').then((file) => <file.ChoicePage category={category} />),
    },
    {
      path: `/${slug}/alternatives`,
      describe: (t) => ({
        title: t('site:pages.alternatives.title', 'Alternatives: {{category}}', {
          category: localizeCategory(category).displayName,
        }),
        description: description(),
      }),
      open: () => import('./AlternativesPage').then((file) => <file.AlternativesPage category={category} />),
    },
    ...category.competitors.flatMap((competitor) => ofCompetitor(category, competitor)),
  ]
}

function ofCompetitor(category: SiteCategory, competitor: SiteCompetitor): SitePage[] {
  const below = `${category.slug}/${competitor.slug}`
  return [
    {
      path: comparisonPath(category, competitor),
      describe: (t) => {
        const { name, description } = localizeCompetitor(competitor)
        return { title: t('site:pages.compare.versus', '{{name}} or Zorvex', { name }), description }
      },
      open: () =>
        import('./ComparisonPage').then((file) => <file.ComparisonPage category={category} competitor={competitor} />),
      group: 'Competitors',
      changes: 'monthly',
    },
    {
      path: `/replace/${below}`,
      describe: (t) => {
        const { name, description } = localizeCompetitor(competitor)
        return { title: t('site:pages.replacePage.title', 'Replace {{name}}', { name }), description }
      },
      open: () =>
        import('./ReplacePage').then((file) => <file.ReplacePage category={category} competitor={competitor} />),
    },
    {
      path: `/alternatives/${below}`,
      describe: (t) => {
        const { name, description } = localizeCompetitor(competitor)
        return { title: t('site:pages.alternatives.ofTool', 'Alternatives to {{name}}', { name }), description }
      },
      open: () =>
        import('./AlternativesPage').then((file) => (
          <file.AlternativesPage category={category} competitor={competitor} />
        )),
    },
  ]
}

export default recordPages([
  {
    path: '/compare',
    describe: (t) => ({
      title: t('site:pages.compare.title', 'Compare with what you have'),
      description: t('site:pages.compare.text', 'Choose the kind of tool that you use today, and see what changes.'),
    }),
    open: () => import('./ComparePage').then((file) => <file.ComparePage />),
    group: 'Pages',
    changes: 'monthly',
    priority: 0.7,
    isInAllLanguages: true,
  },
  ...siteCategories.flatMap(ofCategory),
])
