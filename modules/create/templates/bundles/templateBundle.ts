import { text } from '~/packages/core/text'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'

/** Templates with which people begin together. */
export type TemplateBundle = { name: string; templates: CanvasTemplate[] }

export const mostInBundle = 6
/** Further down in a list stands what fits less. */
const nearTop = 6

const bundlesIn = (tree: TemplateCategory[]): TemplateCategory[] =>
  tree.flatMap((place) => [...(place.isBundle ? [place] : []), ...bundlesIn(place.below)])

/** The collection at the top of a list whose templates belong together: of each size the one that stands first. */
export function bundleAmong(
  templates: CanvasTemplate[],
  places: { own: TemplateCategory[]; catalogue: TemplateCategory[] },
): TemplateBundle | undefined {
  const bundles = { own: bundlesIn(places.own), catalogue: bundlesIn(places.catalogue) }
  const bundleOf = ({ isOwn, category, rootCategory }: CanvasTemplate) =>
    bundles[isOwn ? 'own' : 'catalogue'].find(({ slug }) => slug === category || slug === rootCategory)
  const bundle = templates.slice(0, nearTop).map(bundleOf).find(Boolean)
  const together = templates.filter((template) => bundle && bundleOf(template) === bundle)
  const sizeOf = ({ width, height }: CanvasTemplate) => `${width} ${height}`
  const sizes = together.map(sizeOf)
  const first = together.filter((template, at) => sizes.indexOf(sizeOf(template)) === at).slice(0, mostInBundle)
  return bundle && first.length > 1 ? { name: bundle.name, templates: first } : undefined
}

const formats = {
  post: text('studio:bundles.post', 'post'),
  story: text('studio:bundles.story', 'story'),
  banner: text('studio:bundles.banner', 'banner'),
}

/** What people call a template of this shape; nothing for one on paper. */
export function formatOf({ original: { width, height, unit } }: Pick<CanvasTemplate, 'original'>) {
  if (unit !== 'px') return undefined
  const shape = width / height
  return shape < 0.7 ? formats.story : shape > 1.4 ? formats.banner : formats.post
}
