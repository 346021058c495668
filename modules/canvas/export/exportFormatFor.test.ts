/*
 * Pins down how an imported file maps to an export format, and how template settings split into
 * binding and suggested values.
 */
import { expect, it } from 'vitest'
import { readExportSettings } from '~/shared/drawing/permissions/exportSettings'
import { exportFormatFor } from './exportFormatFor'

it.each([
  ['application/PDF', '', 'pdf-standard'],
  ['image/gif', 'pdf', 'png'],
  ['', 'IDML', 'pdf-standard'],
  ['', 'json', undefined],
])('gives back a file of %s %s as %s', (mime, kind, format) => {
  expect(exportFormatFor(mime, kind)).toBe(format)
})

// Without `enforced` the formats bind and the scale is only a start. The second half reverses
// both: the formats become a suggestion and the scale is fixed.
it('holds people to what is enforced, and only begins with the rest', () => {
  const template_export_settings = { allowedFormats: ['pdf'], scale: 2 }
  expect(readExportSettings({ template_export_settings })).toMatchObject({
    formats: ['pdf'],
    first: { scale: 2 },
    fixed: {},
  })
  const enforced = { allowedFormats: false, scale: true }
  expect(readExportSettings({ template_export_settings: { ...template_export_settings, enforced } })).toMatchObject({
    formats: undefined,
    suggested: ['pdf'],
    fixed: { scale: 2 },
  })
})
