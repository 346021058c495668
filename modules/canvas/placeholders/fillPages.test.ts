/*
 * Checks how the values of a table row get into the pages of a design, and which elements the
 * rules keep out. Most tests work on one badge page: a group with a name and a portrait, and a
 * text with a tag written into its words. They cover filling, giving each row its own ids, linked
 * texts and the list of fields offered for matching.
 */
import { expect, it } from 'vitest'
import { resolveDesignPermissions } from '~/shared/drawing/permissions/designPermissions'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { fillingRights } from './fillingRights'
import { fillPages, pagesOfRow } from './fillPages'
import { mergeFieldsOf, valuesOfRow } from './variations'
import {
  groupPlaceholderBindings,
  placeholderBindings,
} from '~/modules/create/services/placeholders/placeholderBindings'

/**
 * The name and the portrait are tied by mergeTag, the hall by a tag inside its text, so both ways
 * of marking a placeholder are there.
 */
const badge: DesignPage = {
  id: 'front',
  name: 'Front',
  width: 600,
  height: 900,
  background: { id: 'ground', color: '#ffffff' },
  elements: [
    { id: 'card', type: 'group', children: ['name', 'portrait'] },
    { id: 'name', type: 'text', text: 'Your name', mergeTag: 'name', parentId: 'card' },
    { id: 'portrait', type: 'image', mergeTag: 'portrait', mergeField: 'imageSrc', parentId: 'card' },
    { id: 'hall', type: 'text', text: 'Hall {{hall}}' },
  ],
}
const allowed = { editContent: 'allow' }
/**
 * The template is locked as a whole and opens two elements. The hall is not listed and so stays
 * closed.
 */
const rules = {
  template_permission: { locked: true },
  element_permissions: { name: allowed, portrait: allowed, ground: {} },
}
const permissions = resolveDesignPermissions({ rules, projectType: 'design', viewOnly: false, openPage: () => badge })

it('fills what the rules leave open, and hides a picture that a row does not have', () => {
  // The photo is empty on purpose: its element has to be hidden, not shown with the picture of the
  // template.
  const row = { Name: 'Aiko', Photo: '', Hall: '4' }
  const values = valuesOfRow(row, { name: 'Name', portrait: 'Photo', hall: 'Hall' })
  const [page] = fillPages([badge], { values }, permissions)
  // The hall keeps its written tag although the row has a value for it, because the rules do not
  // open that text.
  expect(page?.elements).toMatchObject([{}, { text: 'Aiko' }, { visible: false }, { text: 'Hall {{hall}}' }])
  // With no values the very same page object comes back, not an equal copy.
  expect(fillPages([badge], { values: {} }, permissions)[0]).toBe(badge)
})

it('gives each row elements of its own, which the same rules hold', () => {
  const [first, second] = [pagesOfRow([badge], rules), pagesOfRow([badge], rules)]
  // Relies on the copies standing in the same order as the elements of the badge.
  const [card, name, portrait] = first.pages[0]?.elements ?? []
  expect(card?.children).toEqual([name?.id, portrait?.id])
  // The rules have to follow the new ids, that of the background included; under the old ids they
  // would hold for nothing.
  expect(first.rules).toEqual({ [name!.id]: allowed, [portrait!.id]: allowed, [first.pages[0]!.background!.id!]: {} })
  const ids = [first, second].flatMap(({ pages }) =>
    pages.flatMap((page) => [page.id, ...page.elements.map(({ id }) => id)]),
  )
  // Two rows of one page and four elements each make 2 × (1 + 4) = 10 ids, so a single id shared
  // between the rows would give fewer.
  expect(new Set(ids).size).toBe(10)
})

it('lets a text run on from page to page for each row', () => {
  // Both pages carry the same thread id, as a text does that runs on from one to the other.
  const partOn = (id: string) => ({
    ...badge,
    id,
    elements: [{ id: `${id} part`, type: 'text', textThreadId: 'story' }],
  })
  const pages = [partOn('front'), partOn('back')] as DesignPage[]
  const threads = [pagesOfRow(pages, {}), pagesOfRow(pages, {})].map((row) =>
    row.pages.map(({ elements }) => elements[0]?.textThreadId),
  )
  // Within a row the pages still share one thread, so the text keeps running on.
  expect(threads.map((row) => new Set(row).size)).toEqual([1, 1])
  // Two threads for two rows plus the original make 3: neither row is linked to the other or to
  // the template.
  expect(new Set([...threads.flat(), 'story']).size).toBe(3)
})

it('offers each tag once, without what the template fixes', () => {
  const refusalOf = ({ id }: { id: string }) => (id === 'hall' ? 'Fixed' : undefined)
  // Puts the name on a second page under another element id but with the same tag, which must not
  // add a second field.
  const again = { ...badge, id: 'back', elements: [{ ...badge.elements[1]!, id: 'again' }] }
  const entries = groupPlaceholderBindings(placeholderBindings([badge, again], refusalOf))
  expect(mergeFieldsOf(entries, (tag) => tag)).toEqual([
    { tag: 'name', kind: 'text', name: 'name' },
    { tag: 'portrait', kind: 'image', name: 'portrait' },
  ])
})

it('fills no picture that the template takes only from a list of its own', () => {
  const values = { values: { name: 'Aiko', portrait: 'https://halden.example/aiko.png' } }
  // Opens the badge with or without a source on the portrait and returns the two values that
  // matter, so both cases differ in that one rule.
  const filledBy = (source?: object) => {
    const metadata = { element_permissions: { name: allowed, portrait: { ...allowed, source } } }
    const design = openDesign([badge], { projectType: 'design', metadata })
    const [page] = fillPages([badge], values, fillingRights(design))
    return [page?.elements[1]?.text, page?.elements[2]?.imageSrc]
  }
  expect(filledBy()).toEqual(['Aiko', values.values.portrait])
  // Only the picture is held back; the name in the same row is still filled.
  expect(filledBy({ list: ['cup.png'] })).toEqual(['Aiko', undefined])
})
