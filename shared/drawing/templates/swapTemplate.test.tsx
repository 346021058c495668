import { expect, it } from 'vitest'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { mergePageIntoTemplate, swapTemplateKeepingContent } from './swapTemplate'

const text = (id: string, words: string, more = {}): CanvasElement => ({ id, type: 'text', text: words, ...more })
const page = (id: string, ...elements: CanvasElement[]): DesignPage => ({
  id,
  name: id,
  width: 10,
  height: 10,
  elements,
})

it('puts what people wrote and chose where the template has its own, and the rest on top', () => {
  const group: CanvasElement = { id: 'g', type: 'group', x: 100, y: 50, children: ['c'] }
  const current = page(
    'old',
    text('a', 'Ida', { fill: 'red', richText: '<b>Ida</b>' }),
    text('b', 'Your role'),
    text('c', 'Mine', { parentId: 'g', x: 5, y: 5, metadata: { permissions: { move: 'deny' }, mark: 1 } }),
    { id: 'drawn', type: 'circle' },
    { id: 'ground', type: 'rectangle', fill: 'blue' },
  )
  const former = page('old', text('a', 'Your name'), text('b', 'Your role'), group, { id: 'ground', type: 'rectangle' })
  const template = page('new', text('t1', 'Name', { fill: 'green', zIndex: 7 }), text('t2', 'Title'))
  const merged = mergePageIntoTemplate({ ...current, elements: [group, ...current.elements] }, template, former)
  expect(merged).toMatchObject({ id: 'new' })
  expect(merged.elements).toMatchObject([
    { id: 't1', text: 'Ida', fill: 'green', richText: undefined },
    { id: 't2', text: 'Title' },
    { id: 'c', text: 'Mine', x: 105, y: 55, zIndex: 8, metadata: { mark: 1 } },
    { id: 'drawn', zIndex: 9 },
  ])
  expect(merged.elements[2]).not.toHaveProperty('parentId')
  expect(merged.elements[2]?.metadata).not.toHaveProperty('permissions')
})

it.each([
  [
    '<i></i>Ask <b>Aiko</b> or <a href="https://halden.example"><span style="color: red">us</span></a>',
    {},
    'Ask <span style="font-weight: 700">Aiko</span> or <a href="https://halden.example">us</a>',
  ],
  ['<span style="font-weight: 700; color: red">Open day</span>', {}, undefined],
  ['Open <span style="font-weight: 700">day</span>', { fontWeight: 700 }, undefined],
  [
    '<div>One</div><div><br></div><div><em style="font-size: 40px">T&amp;o</em></div>',
    {},
    '<div>One</div><div><br></div><div><span style="font-style: italic">T&amp;o</span></div>',
  ],
])('keeps links and emphasis of %j, and no other look', (richText, look, kept) => {
  const [carried] = mergePageIntoTemplate(
    page('old', text('a', 'Words', { richText, ...look })),
    page('new', text('t', 'Name', { fill: 'green' })),
  ).elements
  expect(carried).toMatchObject({ id: 't', text: 'Words', fill: 'green', richText: kept })
})

it('keeps further pages, and follows the rules of the new template alone', () => {
  const { pages, metadata } = swapTemplateKeepingContent({
    currentPages: [page('p1', text('a', 'One')), page('p2', text('b', 'Two')), page('p3', text('t', 'Three'))],
    currentMetadata: {
      template_permission: { locked: true },
      element_permissions: { b: { move: 'deny' } },
      template_export_settings: { allowedFormats: ['pdf'] },
      defaultElementPermissions: { move: 'deny' },
      textThreads: {},
      animation: { pages: { p1: {}, p3: {} } },
      source_template_name: 'Card',
      source_template_language: 'no',
      kept: 1,
    },
    newTemplatePages: [page('n1', text('t', 'Name')), page('n2')],
    newTemplateId: 'next',
    newTemplateMetadata: { element_permissions: { t: { move: 'deny' } } },
  })
  expect(pages.map(({ id }) => id)).toEqual(['n1', 'n2', 'p3'])
  expect(metadata).toEqual({
    element_permissions: { t: { move: 'deny' } },
    animation: { pages: { p3: {} } },
    source_template_id: 'next',
    source_template_name: 'Card',
    kept: 1,
  })
})
