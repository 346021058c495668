import { expect, it } from 'vitest'
import { finishingProgress } from './finishingProgress'

it.each([
  [{ areFontsReady: true, uploaded: 0, total: 0 }, 100, 'Finalizing...'],
  [{ areFontsReady: false, uploaded: 0, total: 4 }, 80, 'Resolving fonts & uploading images (0/4)...'],
  [{ areFontsReady: true, uploaded: 2, total: 4 }, 93, 'Uploading images (2/4)...'],
  [{ areFontsReady: false, uploaded: 4, total: 4 }, 94, 'Resolving fonts...'],
])('tells how far the last part of an import is: %o', (finishing, percent, message) => {
  expect(finishingProgress(finishing)).toEqual({ percent, message })
})
