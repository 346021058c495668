import { expect, it } from 'vitest'
import { documentTypeKeys } from '~/shared/documents/documentTypes'
import { bodyOf } from '~/shared/documents/documentBodies'
import { markBlocks, unmarkBlocks } from './blockMarks'

it.each(documentTypeKeys)('gives the template of a %s back as it was, also after a browser has read it', (type) => {
  const template = bodyOf(type)
  expect(unmarkBlocks(markBlocks(template))).toBe(template)
  const read = new DOMParser().parseFromString(markBlocks(template), 'text/html').body.innerHTML
  const tokens = (text: string) => text.match(/\{\{[^}]*\}\}/g)
  expect(tokens(unmarkBlocks(read))).toEqual(tokens(template))
})
