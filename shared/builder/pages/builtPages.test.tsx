/*
 * Checks that stored pages survive reading and writing, that edits of two people are merged or
 * refused, and that names become readable slugs. The helpers build the smallest pages and rules
 * that the functions tell apart. Round trips compare the state read again with the one that was
 * written.
 */
import { expect, it } from 'vitest'
import { type BuiltPages, joinPages, readPages, slugFor, writePages } from './builtPages'

/**
 * The id sits in the attributes of a child, where idsIn looks for it; it ties a rule to its page.
 */
const part = (id: string, text = '') => ({ type: 'wrapper', components: [{ attributes: { id }, content: text }] })
const rule = (id: string) => ({ selectors: [`#${id}`], style: { color: 'red' } })
const nameOf = (number: number) => `Page ${number}`

it('gives each page the rules of its own parts, and gets the same back from what it stored', () => {
  // One page keeps its component in a frame, the other directly, and the rules stand in another
  // order than the pages. The rule for "title" names no part, so it stays common.
  const gjsProject = {
    pages: [
      { id: 'a', name: 'Home', frames: [{ component: part('x') }] },
      { id: 'b', component: part('y') },
    ],
    styles: [rule('y'), { selectors: ['title'], style: {} }, rule('x')],
  }
  const pages = readPages({ gjsProject, html: 'Hi', css: 'p{}' }, nameOf)
  expect(pages.pages.map(({ name, slug, styles }) => [name, slug, styles])).toEqual([
    ['Home', '', [rule('x')]],
    ['Page 2', 'page-2', [rule('y')]],
  ])
  expect(pages.styles).toHaveLength(1)
  expect(readPages(writePages(pages), nameOf)).toEqual(pages)
})

it('brings pages along that no builder has opened yet', () => {
  // The project holds no pages, so the list beside it is read and its markup serves as component.
  // The first slug is empty whatever the name.
  const stored = { gjsProject: {}, css: 'p{}', pages: [{ html: 'One' }, { name: 'Shop', html: 'Two' }] }
  const pages = readPages(stored, nameOf)
  expect(pages.pages.map(({ component, slug }) => [component, slug])).toEqual([
    ['One', ''],
    ['Two', 'shop'],
  ])
  expect(readPages(writePages(pages), nameOf)).toEqual(pages)
})

/**
 * An empty text leaves its page out, while the others keep their index as id. The text goes into
 * the component as well, because comparing pages ignores html.
 */
const site = (...texts: string[]): BuiltPages => ({
  styles: [],
  pages: texts.flatMap((text, index) =>
    text ? [{ id: `${index}`, name: '', slug: '', component: part('x', text), styles: [], html: text }] : [],
  ),
})

// Columns are base, own, theirs and the result, with undefined for a conflict. In the last row
// page "1" is b, gone and B: no two agree, so nothing can be joined.
it.each([
  ['each changes a page', site('a', 'b'), site('A', 'b'), site('a', 'B'), site('A', 'B')],
  ['one adds a page', site('a'), site('A'), site('a', 'b'), site('A', 'b')],
  ['one deletes a page', site('a', 'b'), site('a'), site('A', 'b'), site('A')],
  ['both change the same page', site('a', 'b'), site('A', 'b'), site('aa', 'b'), undefined],
  ['one deletes what the other changes', site('a', 'b'), site('a'), site('a', 'B'), undefined],
])('joins what two people did: %s', (_, base, own, theirs, together) => {
  expect(joinPages(base, own, theirs)).toEqual(together)
})

it('keeps a page on which nothing stands yet', () => {
  // An empty component still counts as a page, since only undefined is filtered out.
  const empty = { id: 'b', name: 'Shop', slug: 'shop', component: '', styles: [], html: '' }
  const pages = { pages: [...site('a').pages, empty], styles: [] }
  expect(readPages(writePages(pages), nameOf).pages.map(({ id }) => id)).toEqual(['0', 'b'])
})

it('shows a change that holds everywhere on each page, also where nobody has opened it since', () => {
  const common = { selectors: [], selectorsAdd: 'h1', style: { color: 'blue' } }
  const own = { ...site('a').pages[0]!, id: 'c', styles: [rule('x')] }
  const { pages } = writePages({ pages: [...site('a').pages, own], styles: [common] })
  // Common rules come before those of the page, so its own can override them at equal specificity.
  expect(pages).toMatchObject([{ css: 'h1{color:blue;}' }, { css: 'h1{color:blue;}#x{color:red;}' }])
})

it('makes addresses that people can read', () => {
  expect(slugFor('Om oss & Ærø', [])).toBe('om-oss-aero')
  // Counting starts at 2 and goes on until a slug is free: "shop" and "shop-2" are taken, so 3 is
  // next.
  expect(slugFor('Shop', ['shop', 'shop-2'])).toBe('shop-3')
  expect(slugFor('!?', [])).toBe('page')
})
