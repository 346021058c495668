import { expect, it } from 'vitest'
import { notesOf } from './designNotes'

it('shows older notes until others are written in their place', () => {
  const fields = [{ name: 'Printer', value: 'Oslo' }]
  const older = { notes: 'For the fair', elements: { cup: { notes: 'Cut by hand', fields } } }
  expect(notesOf([], '', older)).toEqual({ notes: 'For the fair', fields: [] })
  const changed = { element_id: 'cup', notes: '', fields: null }
  expect(notesOf([changed], 'cup', older)).toEqual({ notes: '', fields })
  expect(notesOf([{ ...changed, fields: [] }], 'cup', older)).toEqual({ notes: '', fields: [] })
})
