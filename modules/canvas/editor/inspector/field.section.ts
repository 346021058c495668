import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 59,
  of: 'elements',
  fits: ([element, ...others]) => others.length === 0 && (element?.type === 'text' || element?.type === 'qrcode'),
  load: () => import('./FieldSection').then((file) => file.FieldSection),
})
