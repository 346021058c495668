/*
 * Checks how a text is cut to a length and how the record of a template becomes answers about its
 * parts.
 */
import { expect, it } from 'vitest'
import { permissionResolver, shorten } from './websitePermissions'

it('takes letters away from the end, whatever look they have', () => {
  const line = document.createElement('p')
  line.innerHTML = 'Plates <b>for long evenings</b>'
  // The line has 24 characters, so 14 must go. They all come out of the 17 in the bold text, which
  // leaves “for” and keeps the tag. The second call finds exactly 10 and changes nothing.
  expect(shorten(line, 10)).toBe(true)
  expect(line.innerHTML).toBe('Plates <b>for</b>')
  expect(shorten(line, 10)).toBe(false)
})

it('holds parts to the rules of their template, and all of them where these can’t be read', () => {
  const rules = permissionResolver({
    template_permission: {},
    elements: { headline: { character_number: { max: 40 } }, picture: { editContent: 'deny' } },
  })
  expect(rules.maxLength('headline')).toBe(40)
  expect(rules.canEdit('headline')).toBe(true)
  expect(rules.resolveElement({ id: 'picture', type: 'image' }).canEdit).toBe(false)
  const locked = permissionResolver({ _locked: true })
  expect(locked.templateGates).toEqual({ download: false, share: false, export: false })
  expect(locked.canEdit('headline')).toBe(false)
  expect(permissionResolver(null).hasRestrictions).toBe(false)
})
