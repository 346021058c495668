import { expect, it } from 'vitest'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'

it.each([
  ['data:text/csv;charset=utf-8,name%2CÅse', 'text/csv', 'name,Åse'],
  ['data:;BASE64,w4VzZQ==', 'application/octet-stream', 'Åse'],
])('reads %s', async (dataUrl, type, text) => {
  const blob = blobOfDataUrl(dataUrl)
  expect([blob.type, await blob.text()]).toEqual([type, text])
})

it('refuses any other text', () => {
  expect(() => blobOfDataUrl('https://halden.example/a.png')).toThrow('not a data URL')
})
