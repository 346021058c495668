import { expect, it, vi } from 'vitest'
import { backendAddress } from '~/packages/db/backendSettings'
import { withMailPictures } from './mailPictures'

it('gives pictures whole addresses, and leaves those that every program shows', async () => {
  const keep = vi.fn()
  const markup = '<p>Hi</p><img src="/storage/v1/object/public/a/plate.png"><img src="https://img.example/film.jpg">'
  expect(await withMailPictures(markup, keep)).toBe(
    `<p>Hi</p><img src="${backendAddress}/storage/v1/object/public/a/plate.png"><img src="https://img.example/film.jpg">`,
  )
  expect(keep).not.toHaveBeenCalled()
})
