import { inspectorSection } from './inspectorSections'

const painted = new Set(['text', 'rectangle', 'circle', 'svg-path', 'shape', 'icon', 'frame', 'section'])

export default inspectorSection({
  order: 40,
  of: 'elements',
  fits: (elements) => elements.every(({ type }) => painted.has(type)),
  load: () => import('./FillSection').then((file) => file.FillSection),
})
