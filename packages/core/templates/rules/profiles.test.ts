/*
 * Checks the way of a rule from one template to another: selectors find elements, a template is
 * condensed into a profile body, and that body is applied to other metadata, elements and pages.
 * Two elements, a text and a rectangle, are shared by the cases, so a change to either shifts
 * several expectations. The later cases compare merging with replacing.
 */
import { expect, it } from 'vitest'
import { applyPermissionProfile } from './applyPermissionProfile'
import { describeSelector } from './describeSelector'
import { matchesSelector } from './matchesSelector'
import { type ElementView, profileBodyFromTemplate, type RuleSelector } from './profileBody'

/**
 * `more` is spread last, so permissions given there take the place of the empty ones.
 */
const view = (id: string, type: string, more: Partial<ElementView> = {}): ElementView => {
  return { id, type, permissions: {}, ...more }
}
/**
 * `email: true` is no decision like "allow" or "deny", so it must not turn up in a profile made
 * from this element.
 */
const name = view('a', 'text', {
  name: 'Person Name',
  text: 'Ida (kiln)',
  permissions: { text_move: 'deny', email: true },
})
/**
 * `kindOf` makes a rectangle a shape, which is why `byTag: 'shape'` finds it.
 */
const ground = view('b', 'rectangle', { role: 'ground', permissions: { shape_move: 'allow' } })

// Roles are compared exactly, so ' ground' with its space finds nothing, though its description
// reads without it. '(kiln' is no valid regular expression; the test then falls back to looking
// for these very characters, and finds them in "Ida (kiln)".
it.each<[RuleSelector, string[], string]>([
  [{}, ['a', 'b'], 'Every element'],
  [{ byTag: 'shape' }, ['b'], 'All shapes'],
  [{ byTag: 'shape', byRole: ' ground' }, [], 'All ground shapes'],
  [{ byRole: 'ground' }, ['b'], 'All ground elements'],
  [{ byName: 'name' }, ['a'], 'layers named "name"'],
  [{ byTag: 'text', byContentMatch: '^Ida' }, ['a'], 'All texts whose content matches /^Ida/'],
  [{ byContentMatch: '(kiln' }, ['a'], 'whose content matches /(kiln/'],
])('finds elements by %o', (selector, found, words) => {
  expect([name, ground].filter((one) => matchesSelector(one, selector)).map(({ id }) => id)).toEqual(found)
  expect(describeSelector(selector)).toBe(words)
})

it('takes the rules of a template over to another one, and leaves what belongs to single elements', () => {
  const from = { template_permission: { locked: true }, permissions: { design_share: 'deny' } }
  // The two texts disagree on `text_move`, but neither has a role, so both land in the group
  // `text::`, where the deny holds whichever comes first. The only shape keeps its role in the
  // key, since a kind counts as even only from two elements on.
  const body = profileBodyFromTemplate(from, [name, view('c', 'text', { permissions: { text_move: 'allow' } }), ground])
  expect(body.projectPerms).toEqual({ locked: true, design_share: 'deny' })
  expect(body.elementRules.map(({ id, permissions }) => [id, permissions])).toEqual([
    ['auto-text::', { text_move: 'deny' }],
    ['auto-shape::ground', { shape_move: 'allow' }],
  ])

  const known = { design_print: 'deny', design_share: 'allow' }
  // One decision and one value of another sort, to show that replacing treats them differently.
  const target = view('d', 'text', { permissions: { text_delete: 'deny', character_number: { max: 4 } } })
  const apply = (mode: 'merge' | 'replace') =>
    applyPermissionProfile(body, { template_permission: known }, [target], [{ id: 'p' }], { mode })
  const merged = apply('merge')
  expect(merged.metadata.template_permission).toEqual({ design_print: 'deny', design_share: 'deny', locked: true })
  expect(merged.elements[0]?.permissions).toEqual({ ...target.permissions, text_move: 'deny' })
  expect(merged.diff.project).toContainEqual({ keyName: 'design_share', before: 'allow', after: 'deny' })
  // The only target is a text, so the rule for shapes finds nothing and has to be reported.
  expect(merged.diff.unmatchedRules).toMatchObject([{ ruleId: 'auto-shape::ground', matchedElementIds: [] }])
  expect(merged.pagePatches).toEqual({})
  const replaced = apply('replace')
  expect(replaced.metadata.template_permission).toEqual({ design_share: 'deny', locked: true })
  // `text_delete` goes because it is a decision; the limit on characters belongs to this element
  // alone and stays.
  expect(replaced.elements[0]?.permissions).toEqual({ character_number: { max: 4 }, text_move: 'deny' })
  // Both runs share `target`, so applying must leave the element it is given untouched.
  expect(target.permissions).not.toHaveProperty('text_move')
})

it('takes rules away by "inherit", keeps all rules for one element, and writes those of pages', () => {
  // An empty selector fits every element, so both rules meet on the same one.
  const rule = (id: string, permissions: object) => ({ id, selector: {}, permissions: { ...permissions } })
  const body = {
    projectPerms: { design_print: 'inherit' },
    defaultElementPerms: {},
    pagePerms: { text_add: 'deny' },
    elementRules: [rule('1', { move: 'deny' }), rule('2', { rotate: 'deny' })],
  }
  const pages = [{ id: 'p', permissions: { image_add: 'deny' } }]
  const metadata = { template_permission: { design_print: 'deny' } }
  const { elements, pagePatches, ...result } = applyPermissionProfile(body, metadata, [ground], pages, {
    mode: 'replace',
  })
  // The key has to vanish altogether, without "inherit" being stored in its place.
  expect(result.metadata.template_permission).toEqual({})
  expect(elements[0]?.permissions).toEqual({ move: 'deny', rotate: 'deny' })
  expect(pagePatches).toEqual({ p: { permissions: { text_add: 'deny' } } })
  // Without a mode the rules a page already has are kept, as in a merge.
  expect(applyPermissionProfile(body, metadata, [], pages).pagePatches.p?.permissions).toHaveProperty('image_add')
  const off = { applyProject: false, applyPages: false, applyElementRules: false }
  expect(applyPermissionProfile(body, metadata, [ground], pages, off)).toMatchObject({ metadata, pagePatches: {} })
})
