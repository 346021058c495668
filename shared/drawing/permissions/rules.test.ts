/*
 * Checks how stored rules are read and applied: limits on texts, sources of pictures, the record
 * that panels use, the gate for handing out a design, and templates with yes and no. Most cases
 * are tables, in which each row holds the input and then what is expected. Old rules are followed
 * from single flags to the rules of elements and of the whole template.
 */
import { expect, it, vi } from 'vitest'
import type { PermissionMap } from './atomicPermission'
import { toElementKindPermissions, writeElementKindPermissions } from './elementPermission'
import { buildTemplateElementPermissions, legacyRestrictionsToAtoms, readTemplateRules } from './legacyPermissions'
import { parseReplacementSource, toReplacementSource } from '~/packages/core/templates/rules/replacementSource'
import { evaluateTemplateGate } from './templateGate'
import { textConstraintsToPermissions, textProblem } from '~/packages/core/templates/rules/textRules'

// The limits include their ends: "Øyvin" has just five characters and passes. The painter looks
// like one sign but is joined from several code points, so that text counts more than five. Prices
// are read by their separators: "€1,290" must be 1290, since 1.29 would fall below 100, and
// "1.600,00" is 1600, above 1500.
it.each<[PermissionMap, string, string | undefined]>([
  [{ email: true }, 'ida@kiln.example', undefined],
  [{ email: true }, 'ida at kiln', 'Write an email address'],
  [{ character_number: { max: 5 } }, 'Åse 👩‍🎨', 'At most {{most}} characters; there are {{length}}'],
  [{ character_number: { max: 5 } }, 'Øyvin', undefined],
  [{ dictionary: { list: ['Press', 'Staff'] } }, ' Press ', undefined],
  [{ dictionary: { list: ['Press', 'Staff'] } }, 'Pres', 'Write one of these: {{texts}}'],
  [{ date: { daterange: { start: '2027-03-10', end: '2027-03-14' } } }, '12.03.2027', undefined],
  [
    { date: { daterange: { start: '2027-03-10', end: '2027-03-14' } } },
    '2027-03-15',
    'Write a date from {{from}} to {{to}}',
  ],
  [{ date: {} }, '2027-02-30', 'Write a date, as {{form}}'],
  [{ date: { dateformat: 'DD/MM/YYYY' } }, '03/12/2027', undefined],
  [{ date: { dateformat: 'DD/MM/YYYY' } }, '2027-12-03', 'Write a date, as {{form}}'],
  [{ currencies: { min: 100, max: 1500 } }, 'kr 1 290,50', undefined],
  [{ currencies: { min: 100, max: 1500 } }, '€1,290', undefined],
  [{ currencies: { min: 100, max: 1500 } }, '1.600,00 NOK', 'Write a price from {{min}} to {{max}}'],
  [{ currencies: { max: 50 } }, 'free', 'Write at most {{max}}'],
  [{ numeric: { min: 2 } }, '1', 'Write at least {{min}}'],
  [{}, 'anything', undefined],
])('holds a text to %o: "%s"', (entry, written, problem) => {
  // Compares the untranslated pattern, so the placeholders are still unfilled.
  expect(textProblem(written, textConstraintsToPermissions(entry))?.english).toBe(problem)
})

it.each<[unknown, object]>([
  [{}, { mode: 'any', sources: ['any'] }],
  [
    { any: true, list: ['a.png'] },
    { mode: 'any', sources: ['any', 'specific'], list: ['a.png'] },
  ],
  [{ library_folder: [{ folderId: '' }] }, { mode: 'brand-assets', sources: ['brand-assets'], folders: [] }],
])('reads the sources of %o, and writes them so that they read the same', (source, read) => {
  const parsed = parseReplacementSource(source)
  expect(parsed).toMatchObject(read)
  // Compares the whole parsed value, so a field lost in writing fails here even if the row does
  // not name it.
  expect(parseReplacementSource(toReplacementSource(parsed))).toEqual(parsed)
})

it('gives panels one record of all that holds for an element, and stores what its author changes as rules', () => {
  // One denied operation, the stroke, is enough to turn `changeStyle` off, while replacing the
  // picture stays allowed.
  expect(toElementKindPermissions({ image_styleStroke: 'deny', source: { list: ['a.png'] } }, 'image')).toMatchObject({
    changeStyle: false,
    addBorder: false,
    replaceImage: true,
    replaceImageSources: ['specific'],
    specificImages: ['a.png'],
  })
  // The source is still reported when replacing is denied, so the choice is not lost to the panel.
  expect(toElementKindPermissions({ icon_editContent: 'deny', source: { any: true } }, 'icon')).toMatchObject({
    replaceIcon: false,
    replacement: { replaceIconSource: 'any', replaceEnabled: false },
  })
  // Without an entry there is no record at all, which differs from one that allows everything.
  expect(toElementKindPermissions(undefined, 'text')).toBeUndefined()
  const [writeEntry, updateElement] = [vi.fn(), vi.fn()]
  const element = { id: 'a', type: 'image' as const, metadata: { permissions: { image_move: 'allow', other: 1 } } }
  const changes = { move: false, replaceImageSources: ['specific'], specificImages: ['b.png'] }
  writeElementKindPermissions({ element, kind: 'image', changes, writeEntry, updateElement })
  // The change wins over the `image_move: 'allow'` that the element itself carried. The rule then
  // leaves the metadata of the element, where only the unrelated `other` remains, so that it is
  // not kept in two places.
  expect(writeEntry).toHaveBeenCalledWith({ image_move: 'deny', source: { list: ['b.png'] } })
  expect(updateElement).toHaveBeenCalledWith('a', { metadata: { permissions: { other: 1 } } })
})

// The columns are the rules, the gate and the approval. A lock closes downloads only where nothing
// is said of them: "restricted" opens the gate again, after a yes. The name with `design_` goes
// before the short one.
it.each<[PermissionMap | undefined, boolean, boolean]>([
  [undefined, true, false],
  [{ locked: true }, false, false],
  [{ locked: true, design_download: 'restricted' }, true, true],
  [{ download: 'restrict' }, true, true],
  [{ download: 'restrict', design_download: 'allow' }, true, false],
  [{ design_download: 'deny' }, false, false],
])('lets a design with the rules %o leave: %s, after a yes: %s', (rules, gate, requiresApproval) => {
  expect(evaluateTemplateGate(rules, 'download')).toEqual({ gate, requiresApproval })
  // No row names export, so it falls back to what is said of download.
  expect(evaluateTemplateGate(rules, 'export')).toEqual({ gate, requiresApproval })
  // A workflow asks for approval only where the gate is open; a closed one has nothing to approve.
  expect(evaluateTemplateGate(rules, 'download', true).requiresApproval).toBe(gate)
})

it('reads the yes and no of old templates, where a no wins', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const old = {
    basic: { delete: true, remove: false, visible: true, wobble: true },
    more: { font: true, wobble: false },
  }
  expect(legacyRestrictionsToAtoms(old)).toEqual({ delete: 'deny', text_styleFontFamily: 'allow' })
  // "wobble" occurs twice but is told once. The told keys are kept for the whole module, so an
  // earlier test with the same key would bring this count to zero.
  expect(warn).toHaveBeenCalledTimes(1)
  const ground = { id: 'ground' }
  // Rows for the background are matched by this number, 4, and rows for elements by the position
  // of the page, 1.
  const page = { id: 'p', name: '', width: 1, height: 1, background: ground, legacy_page_num: 4 }
  const elements = [
    { id: 'a', type: 'text' as const },
    { id: 'b', type: 'text' as const, legacy_svg_id: 'title' },
  ]
  const row = (page_number: number, element_id: string, basic: object, more = {}) => {
    return { page_number, element_id, restrictions: { basic, ...more } }
  }
  const rows = [
    row(1, 'title', { move: true }, { email: true }),
    row(1, 'title', { move: false }),
    row(1, 'name', { edit: true }),
    row(2, 'a', { edit: false }),
    row(4, 'background', { background: false }),
  ]
  // "title" finds b by its old id, and "name" finds a through the given names. The row for page 2
  // has no page and is dropped, or a would be denied.
  expect(buildTemplateElementPermissions([{ ...page, elements }], rows, { name: 'a' })).toEqual({
    a: { editContent: 'allow' },
    b: { move: 'deny', email: true },
    ground: { background_editContent: 'deny' },
  })
  // One known flag with yes or no marks the rules as old, and then every gate it does not name is
  // closed. Rules without such a flag come back unchanged.
  expect(readTemplateRules({ download: true })).toMatchObject({ design_download: 'allow', design_share: 'deny' })
  expect(readTemplateRules({ design_share: 'deny' })).toEqual({ design_share: 'deny' })
})
