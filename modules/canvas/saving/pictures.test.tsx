/*
 * Checks that `createPictureStore` turns embedded pictures into stored files, and that it gives
 * back the very same content when there is nothing to store or storing fails.
 */
import { expect, it, vi } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { createPictureStore } from './designSaving'

const png = 'data:image/png;base64,iVBORw0KGgo='
const picture: CanvasElement = { id: 'a', type: 'image', imageSrc: png }
const contentOf = (elements: CanvasElement[]) => ({ pages: [{ id: 'p', name: 'P', width: 9, height: 9, elements }] })

it('stores the pictures of an older drawing once, as files', async () => {
  const stored = { url: '/signed', storageKey: 'key', mimeType: 'image/png', size: 8 }
  const storeMedia = vi.fn(async () => stored)
  const withStored = createPictureStore(storeMedia)
  const plain = contentOf([{ id: 'b', type: 'rectangle' }])
  // `toBe` compares identity: content without pictures of its own is not even copied.
  expect(await withStored(plain)).toBe(plain)
  const table: CanvasElement = { id: 't', type: 'table', tableConfig: { cells: [[{ imageSrc: png }]] } }
  const saved = await withStored(contentOf([picture, table]))
  expect(saved.pages?.[0]?.elements).toMatchObject([
    { imageSrc: '/signed', imageStorageKey: 'key' },
    { tableConfig: { cells: [[{ imageStorageKey: 'key' }]] } },
  ])
  // One data address stands in the image, in the table cell and in this second save. The map
  // inside `withStored` outlives a call, so a single upload serves all three.
  await withStored(contentOf([picture]))
  expect(storeMedia).toHaveBeenCalledOnce()
})

it('saves the work all the same when a picture cannot be stored', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const content = contentOf([picture])
  expect(await createPictureStore(async () => null)(content)).toBe(content)
})
