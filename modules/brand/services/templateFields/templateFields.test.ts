import { expect, it } from 'vitest'
import { placeholdersOf } from '~/packages/core/templates/placeholdersOf'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { fieldsToFill, type KnownSources, prepareAutoFill } from './autoFill'
import { combineFields } from './combineFields'
import { dedupeFields, filterVisibleFields } from './fieldLists'
import { buildFillValues, replaceLegacyRuns } from './fillValues'
import { fillTemplate, withOtherColors } from './fillTemplate'
import { buildHubPlaceholderMaps, buildUserValueMaps, freeInputKey } from './hubPlaceholders'
import { withInlineTags } from './inlineTags'
import { defaultLooksLikePlaceholder, listingValuesForFields } from './listingValues'
import { buildLegacyField, normalizePlaceholderOrder, orderFieldsByPlaceholderOrder } from './olderPlaceholders'
import { matchProfileColumn } from './profileColumns'
import { buildPrintFillValues, buildPrintFormFields } from './printForm'
import { fieldsFromTemplatePlaceholders, type TemplateField } from './templateField'

const field = (key: string, more: Partial<TemplateField> = {}): TemplateField => ({
  key,
  label: key,
  group: 'body',
  type: 'text',
  required: false,
  defaultValue: null,
  elementIds: [key],
  ...more,
})
const words = (id: string, text: string, more: Partial<CanvasElement> = {}): CanvasElement => ({
  id,
  type: 'text',
  text,
  ...more,
})
const page = (name: string, ...elements: CanvasElement[]): DesignPage => ({
  id: name,
  name,
  width: 600,
  height: 900,
  elements,
})

const hub = (id: string, more: object = {}) => ({
  id,
  name: id,
  kind: 'text',
  source_type: 'free_input',
  variable_key: id,
  binding: {},
  metadata: {},
  ...more,
})
const hubs = [
  hub('hours', { name: 'Opening hours', metadata: { legacy_resource_ids: ['11', 12] } }),
  hub('first', { source_type: 'user_profile', binding: { profile_field_id: 'first_name' } }),
  hub('logo', { kind: 'logo', source_type: 'brand_asset', binding: { scope: 'folders', folder_ids: ['marks', 3] } }),
  hub('odd', { source_type: 'brand_asset', binding: { scope: 'everything' } }),
]
const maps = buildHubPlaceholderMaps(hubs)

const rawOf = (pages: DesignPage[]) =>
  withInlineTags(fieldsFromTemplatePlaceholders({ pages: placeholdersOf(pages, true) }), pages)
const templateOf = (pages: DesignPage[], designMetadata: DesignMetadata = {}) => ({
  rawPlaceholders: rawOf(pages),
  content: { pages, designMetadata },
})
const sources: KnownSources = {
  hubMaps: maps,
  profile: { full_name: 'Maya Okafor', first_name: 'Maya', job_title: 'Potter', email: 'maya@halden.example' },
  userValueMaps: buildUserValueMaps(hubs, new Map([['hours', { text: '10 to 18' }]])),
  brandPictures: new Map(),
}

it.each([
  ['by its tag', field('a', { _serverTag: 'agent_email' }), 'email'],
  ['not by two letters before', field('a', { label: 'myemail' }), null],
  ['not for a product', field('a', { label: 'Product name' }), null],
  ['in Norwegian', field('a', { label: 'E-post' }), 'email'],
  ['not a text in a picture', field('portrait', { type: 'image', _profileFieldId: 'email' }), null],
  ['by what it is bound to', field('a', { label: 'Phone', _profileFieldId: 'job_title' }), 'job_title'],
])('finds what of a profile a field asks for: %s', (_, asked, column) => {
  expect(matchProfileColumn(asked)).toBe(column)
})

it.each([
  ['the longest piece, and never what came in', 'Sunday and Sun', { Sun: 'Sunday!', Sunday: 'B' }, 'B and Sunday!'],
  ['signs of patterns as they are', 'Only $1 (net)', { $1: '$&', '(net)': '' }, 'Only $& '],
])('replaces pieces of a text: %s', (_, text, by, expected) => {
  const replacements = Object.entries(by).map(([originalText, value]) => ({ originalText, value }))
  expect(replaceLegacyRuns(text, replacements)).toBe(expected)
})

it('asks once for what several places want, and fills all that do not show it yet', () => {
  const pages = [
    page('Front', words('a', 'Your name'), words('b', 'Maya Okafor')),
    page('Back', words('c', 'Name here')),
  ]
  const names = ['a', 'b', 'c'].map((id, at) =>
    field(id, { label: 'Name', defaultValue: pages.flatMap(({ elements }) => elements)[at]?.text ?? null }),
  )
  const [asked, ...others] = dedupeFields(names)
  expect([asked?.elementIds, others]).toEqual([['a', 'b', 'c'], []])
  expect(buildFillValues([asked!], { a: 'Maya Okafor' }, pages).elementPlaceholders).toEqual({
    a: { text: 'Maya Okafor' },
    c: { text: 'Maya Okafor' },
  })
  const sale = (label: string, defaultValue: string) => field(label, { label, defaultValue })
  expect(dedupeFields([sale('Headline ', 'Sale'), sale('headline', 'Sale'), sale('headline', 'Sales')])).toHaveLength(2)
  const pictures = ['x', 'y'].map((id) => field(id, { label: 'Photo of it', type: 'image' }))
  expect(dedupeFields(pictures)).toHaveLength(2)
  expect(dedupeFields(pictures.map((one) => ({ ...one, _serverTag: one.key })))[0]?._serverTagAliases).toEqual([
    'x',
    'y',
  ])
})

it('cuts texts at their limit, leaves locked ones alone, and writes tags under all of their names', () => {
  const long = 'x'.repeat(600)
  const permissions = {
    editable: true,
    allowPersonalAssets: true,
    allowWorkspaceAssets: true,
    allowStockImages: true,
    allowUploads: true,
  }
  const fields = [
    field('usual', { validation: { maxLength: 500 } }),
    field('short', { validation: { maxLength: 500 }, permissions: { ...permissions, maxLength: 80 } }),
    field('locked', { permissions: { ...permissions, editable: false } }),
    field('photo', { type: 'image', _serverField: 'imageSrc' }),
    field('mark', { type: 'logo', _serverField: 'imageSrc' }),
    field('title', { elementIds: [], _serverTagAliases: ['headline', 'title'] }),
    field('page_toggle_0', { type: 'toggle' }),
  ]
  const values = Object.fromEntries(fields.map(({ key, type }) => [key, type === 'text' ? long : 'picture']))
  expect(buildFillValues(fields, values)).toEqual({
    elementPlaceholders: {
      usual: { text: long.slice(0, 500) },
      short: { text: long.slice(0, 80) },
      photo: { imageSrc: 'picture', imageObjectFit: 'cover' },
      mark: { imageSrc: 'picture' },
    },
    tagVariables: { headline: long, title: long },
  })
})

it('fills pieces of a text in templates from before, and keeps what was bold', () => {
  const pieces = [
    { originalText: 'HOURS', placeholderId: '12' },
    { originalText: '' },
    { originalText: 'TOWN', tag: 'town' },
  ]
  const content = [{ text: 'Open HOURS in ' }, { text: 'TOWN', fontWeight: '700' }]
  const pages = [
    page(
      'Sign',
      words('line', 'Open HOURS in TOWN', {
        name: 'Line',
        content,
        richText: 'Open HOURS in <b>TOWN</b>',
        legacyPlaceholders: pieces,
      }),
    ),
  ]
  const template = templateOf(pages)
  expect(fieldsToFill(template, maps).map(({ key, label }) => [key, label])).toEqual([
    ['line', 'Opening hours'],
    ['line::lp1', 'TOWN'],
  ])
  const { computeAutoFill } = prepareAutoFill({ ...template, ...sources })
  const filled = computeAutoFill(({ key }) => (key === 'line::lp1' ? 'Oslo' : undefined))
  expect(fillTemplate(pages, filled)[0]?.elements[0]).toMatchObject({
    text: 'Open 10 to 18 in Oslo',
    richText: 'Open 10 to 18 in <b>Oslo</b>',
    content: [{ text: 'Open 10 to 18 in ' }, { text: 'Oslo', fontWeight: '700' }],
  })
  const label = (hint: string) => buildLegacyField(field('k'), { originalText: 'NAME' }, new Map(), hint).label
  expect([label('Greeting'), label('NAME line')]).toEqual(['Greeting', 'NAME'])
})

it('knows what stands in a profile and what was written for templates, within the rules, and what is typed counts most', () => {
  const pages = [
    page(
      'Badge',
      words('name', 'Your name', { name: 'Name', mergeTag: 'name', mergeField: 'text' }),
      words('role', 'Exhibitor', { name: 'Role', mergeTag: 'role', mergeField: 'text' }),
      words('mail', 'name@halden.example', { name: 'E-mail', mergeTag: 'email', locked: true }),
      words('open', 'We are open {{hours}}, {{first}}'),
      words('same', 'Always', { mergeTag: 'same', mergeExclude: true }),
    ),
  ]
  const element_permissions = {
    role: { dictionary: { list: ['Exhibitor', 'Press'] } },
    name: { character_number: { max: 40 } },
  }
  const template = templateOf(pages, { element_permissions })
  const typed: Record<string, string> = { name: 'Ola', mail: 'nobody@halden.example' }
  const filled = prepareAutoFill({ ...template, ...sources }).computeAutoFill(({ key }) => typed[key])
  expect(fillTemplate(pages, filled)[0]?.elements.map(({ text }) => text)).toEqual([
    'Ola',
    'Exhibitor',
    'maya@halden.example',
    'We are open 10 to 18, Maya',
    'Always',
  ])
  expect(
    fieldsToFill(template, maps).map(({ permissions }) => [permissions?.editable, permissions?.maxLength]),
  ).toEqual([
    [true, 40],
    [true, undefined],
    [false, undefined],
    [true, undefined],
    [true, undefined],
  ])
})

it('asks several templates together', () => {
  const cards = ['Spring', 'Autumn'].map((text) => [
    page(text, words('when', text, { name: 'When', mergeTag: 'hours' })),
  ])
  const templates = cards.map((pages, at) => ({ id: `t${at}`, fields: fieldsToFill(templateOf(pages), maps) }))
  const { fields, keyFor } = combineFields(templates, maps)
  expect(fields).toMatchObject([{ label: 'Opening hours', templateCount: 2 }])
  expect(new Set([keyFor('t0', 'when'), keyFor('t1', 'when')])).toEqual(new Set([fields[0]?.key]))
  expect(freeInputKey(fields[0]!, maps)).toBe('hub:hours')
  const role = field('role', { label: 'Role', defaultValue: 'Guest' })
  const chosen = { ...role, options: [{ label: 'Guest', value: 'Guest' }] }
  const roles = [role, role, chosen].map((one, at) => ({ id: `r${at}`, fields: [one] }))
  expect(combineFields(roles, maps).fields.map(({ templateCount }) => templateCount)).toEqual([2, 1])
})

it('knows the fields of the workspace by all of their names', () => {
  expect([maps.hubIdByLegacyId.get('11'), maps.legacyAliasIdsById.get('12')]).toEqual(['hours', ['11', '12']])
  expect(maps.brandAssetBindingByTag.get('logo')).toEqual({ scope: 'folders', folder_ids: ['marks'], kind: 'logo' })
  expect(maps.brandAssetBindingByTag.has('odd')).toBe(false)
})

it.each([
  ['price', 'Price', true],
  ['price', '$1,200,000', false],
  ['Navn', 'Ditt navn', true],
  ['Όνομα', 'Μαρία', false],
  ['名前', '山田太郎', false],
])('tells a text that only names its place from one that says something: %s, %s', (label, defaultValue, isEmpty) => {
  expect(defaultLooksLikePlaceholder(field('a1', { label, defaultValue }))).toBe(isEmpty)
})

it('brings what a listing says, and its photos into the pictures that are open', () => {
  const photo = (id: string, more: Partial<TemplateField> = {}) => field(id, { type: 'image', ...more })
  const fields = [
    field('cost', { _serverTag: 'price', defaultValue: 'Price' }),
    field('fixed', { _serverTag: 'city', defaultValue: 'Oslo' }),
    field('fed', { _feedKey: 'city', defaultValue: 'Oslo' }),
    photo('one'),
    photo('portrait'),
    photo('two'),
  ]
  const photos = ['', 'https://a.example/1.jpg', 'https://a.example/2.jpg', 'https://a.example/3.jpg']
  expect(listingValuesForFields(fields, { values: { price: '42', city: 'Halden' }, photos })).toEqual({
    cost: '42',
    fed: 'Halden',
    one: photos[1],
    two: photos[2],
  })
})

it('asks in the order of the author, and only for what stands for something', () => {
  const older = (id: string) => field(id, { _legacyPlaceholderId: id })
  const config = normalizePlaceholderOrder({
    images: [{ legacy_id: 'b' }],
    texts: [{ hub_placeholder_id: 'hours' }, {}],
  })
  const sorted = orderFieldsByPlaceholderOrder([field('x'), older('b'), field('y'), older('12')], config, maps)
  expect(sorted.map(({ key }) => key)).toEqual(['12', 'b', 'x', 'y'])
  const fields = [field('a', { isLinked: true }), field('b', { isLinked: false }), older('c')]
  expect(filterVisibleFields(fields).map(({ key }) => key)).toEqual(['a', 'c'])
  expect(filterVisibleFields(fields.slice(1))).toHaveLength(2)
})

it('asks for what the author of a template has opened by a rule, and puts it there', () => {
  const pages = [page('Poster', words('title', 'We open'), words('street', 'Elm Street 1'))]
  const element_permissions = { street: { text_editContent: 'allow', text_move: 'deny' }, title: { text_move: 'deny' } }
  const rules = { template_permission: { locked: true }, element_permissions }
  const asked = buildPrintFormFields({ pages: placeholdersOf(pages, false, rules) }, undefined, { pages, rules })
  expect(asked).toMatchObject([{ key: 'street', label: 'Elm Street 1', type: 'text', defaultValue: 'Elm Street 1' }])
  const [filled] = fillTemplate(pages, buildPrintFillValues(asked, { street: 'Oak Road 7' }, pages))
  expect(filled?.elements).toMatchObject([{ text: 'We open' }, { text: 'Oak Road 7' }])
})

it('exchanges the colours of the brand wherever they stand', () => {
  const ground = { id: 'g', type: 'rectangle' as const, width: 600, height: 900, fill: '#33483F' }
  const line = words('l', 'See #33483f', {
    richText: '<b style="color: rgb(51, 72, 63)">See</b>',
    width: 10,
    height: 10,
  })
  const kit = { colors: ['#B9563A', '#33483f'].map((value) => ({ name: value, value })) }
  const pages = [page('Card', { ...ground, mergeTag: 'x', mergeField: 'fill' }, line)]
  const raw = fieldsFromTemplatePlaceholders({ pages: placeholdersOf(pages, true) }, kit)
  const asked = fieldsToFill({ rawPlaceholders: raw, content: { pages, designMetadata: {} } }, maps)
  expect(asked.filter(({ group }) => group === 'brand')).toMatchObject([{ defaultValue: '#33483f' }])
  const [card] = withOtherColors(pages, asked, { brand_primary_color: '#b9563a' })
  expect(card?.elements).toMatchObject([
    { fill: '#b9563a' },
    { text: 'See #33483f', richText: '<b style="color: #b9563a">See</b>' },
  ])
})

it('begins a colour with the first of the palette, offers the others, and asks for nothing that the company says', () => {
  const pages = [
    page(
      'Card',
      { id: 'field', type: 'rectangle', fill: '#3b82f6', mergeTag: 'season', mergeField: 'fill' },
      words('phone', '+47 22 00 00 00', { companyField: 'phone', brandAssetSnapshot: '+47 22 00 00 00' }),
    ),
  ]
  const colors = [
    { value: '#b9563a', label: 'Terracotta' },
    { value: '#33483f', label: 'Pine' },
  ]
  const { asked, known } = prepareAutoFill({
    ...templateOf(pages),
    ...sources,
    brandColors: new Map([['season', colors]]),
  })
  expect(asked.map(({ key, options }) => [key, options])).toEqual([['field', colors]])
  expect(known).toEqual({ field: '#b9563a' })
})
