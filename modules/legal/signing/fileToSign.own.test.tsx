import { expect, it, vi } from 'vitest'
import { fileToSign } from './startEnvelope'

const text = {
  html: '<p>Supply</p>',
  pictures: new Map(),
  settings: {},
  comments: [],
  missing: new Map([['chart', 2]]),
}
const asked = vi.hoisted(() => vi.fn())
const drawn = vi.hoisted(() => vi.fn(async () => new Blob(['%PDF'])))
vi.mock('~/modules/exchange/services/word/readWord', () => ({ readWordFile: async () => text }))
vi.mock('~/modules/exchange/services/word/wordAsPdf', () => ({ wordAsPdf: drawn }))
vi.mock('~/shared/ui/askToConfirm', () => ({ askToConfirm: asked }))

it('names what a Word file loses before anybody signs it, and makes nothing of it against their will', async () => {
  const file = new File(['x'], 'Supply.docx')
  asked.mockResolvedValueOnce(false)
  expect(await fileToSign(file)).toBeUndefined()
  expect(asked.mock.lastCall?.[0].text).toContain('2 charts')
  expect(drawn).not.toHaveBeenCalled()
  asked.mockResolvedValueOnce(true)
  expect((await fileToSign(file))?.name).toBe('Supply.pdf')
})
