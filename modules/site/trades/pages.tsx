import { localizeIndustry, localizePdfTool, localizeUseCase } from '~/modules/site/services/data/localize'
import { siteIndustries, sitePdfTools, siteUseCases } from '~/modules/site/services/data/trades'
import { recordPages } from '~/modules/site/services/sitePage'

const shared = { group: 'Pages', changes: 'monthly', priority: 0.6 } as const

export default recordPages([
  ...siteIndustries.map((industry) => ({
    ...shared,
    path: `/industries/${industry.slug}`,
    describe: () => {
      const { name, description } = localizeIndustry(industry)
      return { title: name, description }
    },
    open: () => import('./IndustryPage').then((file) => <file.IndustryPage industry={industry} />),
  })),
  ...siteUseCases.map((useCase) => ({
    ...shared,
    path: `/use-cases/${useCase.slug}`,
    describe: () => {
      const { name, description } = localizeUseCase(useCase)
      return { title: name, description }
    },
    open: () => import('./UseCasePage').then((file) => <file.UseCasePage useCase={useCase} />),
  })),
  ...sitePdfTools.map((tool) => ({
    ...shared,
    path: `/pdf-tools/${tool.slug}`,
    describe: () => {
      const { seoTitle, seoDescription } = localizePdfTool(tool)
      return { title: seoTitle, description: seoDescription }
    },
    open: () => import('./PdfToolPage').then((file) => <file.PdfToolPage tool={tool} />),
  })),
])
