/*
 * Checks that a picture slower than the shared wait is left out at first and painted later, while
 * a missing one gets a placeholder and another try. Each repaint is expected to name just the
 * element concerned.
 */
import { expect, it, vi } from 'vitest'
import { createCanvasPictures } from './canvasPictures'

const file = { file: new Blob(), width: 30, height: 20 }
/**
 * The mock factory is moved above the imports, so the map it reads has to be hoisted too.
 */
const { answers } = vi.hoisted(() => ({ answers: new Map<string, Promise<unknown>>() }))
vi.mock('~/modules/exchange/services/drawn/pictures', () => ({
  createPictures: () => ({ load: (address: string) => answers.get(address) ?? Promise.resolve(file) }),
}))

it('waits for no slow picture, paints again with it, and puts a placeholder where one is missing', async () => {
  const paintAgain = vi.fn()
  let come: (picture: unknown) => void = () => undefined
  answers.set('/slow.png', new Promise((resolve) => (come = resolve)))
  answers.set('/gone.png', Promise.resolve(undefined))
  const pictures = createCanvasPictures((ids) => paintAgain([...ids]))
  const picturesOf = pictures.begin()
  expect(await picturesOf('a').addressOf('/there.png')).toBe('/there.png')
  expect(await picturesOf('b').addressOf('/gone.png')).toMatch(/^data:image/)
  expect(await picturesOf('c').load('/slow.png')).toBeUndefined()
  expect(paintAgain).not.toHaveBeenCalled()
  come(file)
  await vi.waitFor(() => expect(paintAgain).toHaveBeenLastCalledWith(['c']))
  expect(await pictures.begin()('c').load('/slow.png')).toBe(file)
  // Only b lacked a picture; c was merely late, so going online repaints b alone.
  window.dispatchEvent(new Event('online'))
  expect(paintAgain).toHaveBeenLastCalledWith(['b'])
  pictures.destroy()
})
