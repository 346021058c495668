import { hasDrawnColors } from '~/modules/canvas/artwork/hasDrawnColors'
import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 38,
  of: 'elements',
  fits: ([element, ...others]) => !!element && !others.length && (element.type === 'group' || hasDrawnColors(element)),
  load: () => import('./ArtworkSection').then((file) => file.ArtworkSection),
})
