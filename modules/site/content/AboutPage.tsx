import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { SiteLink } from '~/modules/site/services/SitePlace'

export function AboutPage() {
  const { t } = useTranslation('site')
  return (
    <>
      <PageTop
        title={t('pages.about.title', 'Why we make this')}
        text={t('pages.about.text', 'A company is one thing. Its software should be, too.')}
      >
        <SiteLink to="/contact" data-main-action className="site-action">
          {t('pages.about.write', 'Write to us')}
        </SiteLink>
      </PageTop>
      <PagePart title={t('pages.about.how', 'How we build')}>
        <div className="site-text grid max-w-read gap-5">
          <p>
            {t(
              'pages.about.whole',
              'Most companies run on a dozen tools that know nothing of each other. People carry names, prices and files between them. We would rather have them do their work.',
            )}
          </p>
          <p>
            {t(
              'pages.about.honest',
              'We name no customers who have not agreed, and show no screens that do not exist. What you see on this website is the product, with the data of a sample company.',
            )}
          </p>
        </div>
      </PagePart>
    </>
  )
}
