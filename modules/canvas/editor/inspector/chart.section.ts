import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

const areCharts = fitsKinds('chart')

export default inspectorSection({
  order: 32,
  of: 'elements',
  isBasic: true,
  fits: (elements) => elements.length === 1 && areCharts(elements),
  load: () => import('./ChartSection').then((file) => file.ChartSection),
})
