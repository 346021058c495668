import { expect, it, vi } from 'vitest'
import { embeddersOf } from './embeddersOf'

it.each([
  ['/order/havn/embed?cart=false', true],
  ['/order/havn/embed/checkout', true],
  ['/order/havn/checkout', false],
  ['/order/embed', false],
  ['/form/visit?embed=1', true],
  ['/form/visit', false],
  ['/home/havn/embed', false],
])('lets any website show %s in a frame: %s', async (path, isOpen) => {
  const database = { transaction: vi.fn() }
  expect(await embeddersOf(`https://zorvex.example${path}`, database as never)).toEqual(
    isOpen ? ['https:', 'http:'] : [],
  )
})
