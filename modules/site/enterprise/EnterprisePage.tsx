/*
 * Draws the page for large companies: a page top with two links, the logo wall, then four points
 * as a definition list. The component keeps no state; the points are built anew at each render
 * from the current translation and mapped to term and description.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { EnterpriseLogoWall } from './EnterpriseLogoWall'

export function EnterprisePage() {
  const { t } = useTranslation('site')
  // Each point is a pair, title first and text second, as the map below takes them apart. The
  // translated title is also the React key, so two points must not share a title in any language.
  const points = [
    [
      t('enterprise.signIn', 'Sign-in under control'),
      t('enterprise.signInText', 'See who has a second step, and where members are signed in.'),
    ],
    [
      t('enterprise.companies', 'Companies within companies'),
      t('enterprise.companiesText', 'Each has its own books and rights. What belongs to all is kept once.'),
    ],
    [
      t('enterprise.privateCloud', 'On your own servers'),
      t('enterprise.privateCloudDesc', 'Run it where your rules ask for it, with a database that you control.'),
    ],
    [
      t('enterprise.localLlm', 'The AI of your choice'),
      t('enterprise.localLlmDesc', 'Connect a provider or a model of your own, or switch AI off.'),
    ],
  ]
  // The logo wall returns nothing when the settings name nobody, so the list then follows the page
  // top directly.
  return (
    <>
      <PageTop
        title={t('pages.enterprise.title', 'For large companies')}
        text={t('pages.enterprise.text', 'Several companies, thousands of people, and rules of your own.')}
      >
        <SiteLink to="/demo" data-main-action className="site-action">
          {t('enterprise.talkToSales', 'Talk to us')}
        </SiteLink>
        <SiteLink to="/enterprise/terms" className="site-link">
          {t('enterprise.terms', 'Read the agreement')}
        </SiteLink>
      </PageTop>
      <EnterpriseLogoWall />
      <PagePart title={t('enterprise.title', 'What large companies ask for')}>
        <dl className="grid gap-x-16 gap-y-10 md:grid-cols-2">
          {points.map(([title, text]) => (
            <div key={title}>
              <dt className="site-name">{title}</dt>
              <dd className="site-text mt-1 text-muted-foreground">{text}</dd>
            </div>
          ))}
        </dl>
      </PagePart>
    </>
  )
}
