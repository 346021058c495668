import { expect, it } from 'vitest'
import { toCanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'
import { bundleAmong } from './templateBundle'

const place = (slug: string, more: Partial<TemplateCategory> = {}): TemplateCategory => {
  return { id: slug, slug, name: `The ${slug}`, below: [], ...more }
}
const template = (id: string, [width, height]: [number, number], category_slug = 'sale', scope = 'tenant') =>
  toCanvasTemplate({ id, name: id, width, height, unit: 'px', category_slug, scope, facets: null }, '')
const places = { own: [place('social', { below: [place('sale', { isBundle: true }), place('posts')] })], catalogue: [] }

it.each([
  [
    'one of each size, the first that fits',
    [template('post', [9, 9]), template('other', [9, 9]), template('story', [9, 16])],
    'post story',
  ],
  ['nothing of a single size', [template('post', [9, 9]), template('other', [9, 9])], undefined],
  ['nothing of other collections', [template('a', [9, 9], 'posts'), template('b', [9, 16], 'posts')], undefined],
  [
    'nothing of the catalogue by the same name',
    [template('a', [9, 9], 'sale', 'master'), template('b', [9, 16])],
    undefined,
  ],
  [
    'nothing that fits far less than others',
    [
      ...Array.from({ length: 6 }, (_, at) => template(`${at}`, [9, 9], 'posts')),
      template('post', [9, 9]),
      template('story', [9, 16]),
    ],
    undefined,
  ],
])('begins together %s', (_, templates, ids) => {
  expect(
    bundleAmong(templates, places)
      ?.templates.map(({ id }) => id)
      .join(' '),
  ).toBe(ids)
})
