/*
 * Shows what somebody could use instead of a given tool, or all tools of a category if none is
 * given. The own offer comes first, then each remaining competitor with a link to its comparison.
 * Texts are localized before anything is filtered or shown.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SiteCategory, SiteCompetitor } from '~/modules/site/services/data/categories'
import { localizeCategory, localizeCompetitor } from '~/modules/site/services/data/localize'
import { comparisonPath } from '~/modules/site/services/data/slugs'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { SiteLink } from '~/modules/site/services/SitePlace'

/**
 * The competitor should belong to the category, since it is left out of the list by its slug.
 */
type Props = {
  category: SiteCategory
  /** The tool that somebody wants to leave; without it the page names all kinds. */
  competitor?: SiteCompetitor
}

export function AlternativesPage({ category, competitor }: Props) {
  const { t } = useTranslation('site')
  const { displayName, tagline, zorvexFeatures, competitors } = localizeCategory(category)
  const former = competitor && localizeCompetitor(competitor)
  // Without a competitor the slug to compare with is undefined, which equals none of them, so all
  // stay. With one, a category of five tools shows the other four.
  const others = competitors.filter(({ slug }) => slug !== former?.slug)
  const title = former
    ? t('pages.alternatives.ofTool', 'Alternatives to {{name}}', { name: former.name })
    : t('pages.alternatives.title', 'Alternatives: {{category}}', { category: displayName })
  // The text under the title describes the tool to be left, and is missing when there is none.
  // Links use the category as it was passed in, not its localized texts.
  return (
    <>
      <PageTop above={displayName} title={title} text={former?.description}>
        <StartFree />
      </PageTop>
      <PagePart title="Zorvex">
        <p className="site-text max-w-read">
          {tagline}. {t('pages.alternatives.with', 'It also includes:')}
        </p>
        <ul className="site-text mt-4 list-disc ps-5">
          {zorvexFeatures.map((feature) => (
            <li key={feature}>{feature}</li>
          ))}
        </ul>
      </PagePart>
      {others.map((other) => (
        <PagePart key={other.slug} title={other.name}>
          <p className="site-text max-w-read">{other.description}</p>
          <p className="site-text mt-3 max-w-read text-muted-foreground">
            {t('pages.alternatives.fits', 'It fits you if this is true:')} {other.fits}
          </p>
          <SiteLink to={comparisonPath(category, other)} className="site-link mt-4 inline-block">
            {t('pages.alternatives.compare', 'Compare both')}
          </SiteLink>
        </PagePart>
      ))}
    </>
  )
}
