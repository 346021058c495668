import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'rules',
  isBasic: true,
  load: () => import('~/modules/canvas/rules/RulesPanel').then((file) => file.RulesPanel),
})
