import { expect, it } from 'vitest'
import { detailsOf, withDetails } from './designDetails'

it('keeps details of the design and of each element apart', () => {
  const fields = [{ name: 'Printer', value: 'Oslo' }]
  let metadata = withDetails({ source_template_id: 'template' }, { notes: 'For the fair' })
  metadata = withDetails(metadata, { fields }, ['one', 'two'])
  metadata = withDetails(metadata, { notes: 'Cut by hand' }, ['two'])
  expect(metadata.source_template_id).toBe('template')
  expect(detailsOf(metadata)).toEqual({ notes: 'For the fair', fields: undefined })
  expect(detailsOf(metadata, 'one')).toEqual({ notes: undefined, fields })
  expect(detailsOf(metadata, 'two')).toEqual({ notes: 'Cut by hand', fields })
})
