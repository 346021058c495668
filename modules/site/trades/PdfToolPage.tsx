import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localizePdfTool } from '~/modules/site/services/data/localize'
import { sitePdfTools, type SitePdfTool } from '~/modules/site/services/data/trades'
import { PagePart, PageTop } from '~/modules/site/services/frame/PageTop'
import { StartFree } from '~/modules/site/services/frame/StartFree'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { Points } from './ProductLinks'

export function PdfToolPage({ tool }: { tool: SitePdfTool }) {
  const { t } = useTranslation('site')
  const { name, description, howItWorks, useCases } = localizePdfTool(tool)
  return (
    <>
      <PageTop above={t('pdf.above', 'PDF tools')} title={name} text={description}>
        <StartFree />
      </PageTop>
      <PagePart title={t('pdf.steps', 'How it works')}>
        <ol className="site-text list-decimal ps-6">
          {howItWorks.map((step) => (
            <li key={step} className="py-2 ps-2">
              {step}
            </li>
          ))}
        </ol>
      </PagePart>
      <PagePart title={t('pdf.uses', 'What it is good for')}>
        <Points of={useCases} />
      </PagePart>
      <nav aria-label={t('pdf.above', 'PDF tools')} className="site-edge flex flex-wrap gap-x-8 gap-y-3 border-t py-8">
        {sitePdfTools
          .filter(({ slug }) => slug !== tool.slug)
          .map(localizePdfTool)
          .map((other) => (
            <SiteLink key={other.slug} to={`/pdf-tools/${other.slug}`} className="site-link">
              {other.name}
            </SiteLink>
          ))}
      </nav>
    </>
  )
}
