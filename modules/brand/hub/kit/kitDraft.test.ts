/*
 * Checks the pure functions of kitDraft: that edits carry just the differences, that a font still
 * in use is not replaced in designs, and how colors are written out. The edits are put through the
 * same apply functions that a stored kit would need, so the tests look at the resulting kit and
 * not only at the list of edits.
 */
import { expect, it } from 'vitest'
import { applyBrandColorEdits, applyBrandFontEdits } from '~/packages/core/brand/brandKitEdits'
import { colorValues, draftOf, kitChange, kitEdits } from './kitDraft'

const pine = { name: 'Pine', hex: '#33483f', usage: 'Doors', cmyk: { c: 70, m: 42, y: 62, k: 48 } }
/**
 * The second color is a bare string, so this also covers kits that store a color without a name.
 */
const before = draftOf({ name: 'Kiln', colors: [pine, '#b9563a'], fonts: [{ family: 'Golos Text' }] }, [])

it('sends only what was changed, so that a colleague’s changes to the same kit stay', () => {
  const [first, second] = before.colors
  const glow = { id: 'new', name: 'Glow', type: 'gradient' as const, hex: '#c8913a', angle: 160, stops: [] }
  const after = {
    ...before,
    colors: [{ ...first!, cmyk: undefined, usage: '' }, glow],
    fonts: [{ ...before.fonts[0]!, label: 'Headings' }],
  }
  const edits = kitEdits(before, after)
  // A colleague starts from the same kit, renames the first color and adds another.
  const theirs = applyBrandColorEdits(before.colors, [
    { action: 'update_color', targetId: first!.id, colorName: 'Deep pine' },
    { action: 'add_color', colorName: 'Sand' },
  ])
  // The edit of the first color names only print values and usage, so the name "Deep pine"
  // survives it. The second color goes because the draft no longer has it.
  const both = applyBrandColorEdits(theirs, edits)
  expect(both.map(({ name }) => name)).toEqual(['Deep pine', 'Sand', 'Glow'])
  expect([both[0]?.cmyk, both[0]?.usage]).toEqual([undefined, undefined])
  expect(both.some(({ id }) => id === second!.id)).toBe(false)
  expect(applyBrandFontEdits(before.fonts, edits)).toMatchObject([{ family: 'Golos Text', label: 'Headings' }])
  // An emptied label has to arrive as a removal and not pass for unchanged.
  const unnamed = kitEdits(after, { ...after, fonts: [{ ...after.fonts[0]!, label: '' }] })
  expect(applyBrandFontEdits(after.fonts, unnamed)).toMatchObject([{ label: '' }])
  expect(kitEdits(before, before)).toEqual([])
})

it('leaves designs alone whose font the kit still has for something else', () => {
  const fontsOf = (...families: string[]) =>
    draftOf({ name: 'Kiln', colors: [], fonts: families.map((family) => ({ family })) }, [])
  const [old, next] = [fontsOf('Golos Text', 'Golos Text'), fontsOf('Spectral', 'Golos Text')]
  // kitChange pairs fonts by id, so the new fonts take over the old ids to count as changed and
  // not as added.
  const renamed = { ...next, fonts: next.fonts.map((font, at) => ({ ...font, id: old.fonts[at]!.id })) }
  expect(kitChange(old, renamed).fonts).toEqual({})
  const both = { ...renamed, fonts: renamed.fonts.map((font) => ({ ...font, family: 'Spectral' })) }
  expect(kitChange(old, both).fonts).toEqual({ 'Golos Text': 'Spectral' })
})

it('writes a colour in every way that somebody may need it', () => {
  const written = (color: { hex: string }) => colorValues(color).map(({ value }) => value)
  // For #33483f the largest part is 72, so black is 1 − 72/255, about 72%. Cyan is (72 − 51)/72,
  // about 29%, and yellow (72 − 63)/72, which rounds to 13%.
  expect(written({ hex: '#33483f' })).toEqual(['#33483F', '51, 72, 63', '154, 17%, 24%', '29, 0, 13, 72'])
  expect(written(pine).at(-1)).toBe('70, 42, 62, 48')
})
