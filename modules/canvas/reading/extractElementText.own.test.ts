import { beforeEach, expect, it, vi } from 'vitest'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { extractElementText } from './extractElementText'

const complete = vi.hoisted(() => vi.fn())
vi.mock('~/packages/core/ai/aiGatewayClient', () => ({ createAIGatewayClient: () => ({ complete }) }))

const picture = 'data:image/jpeg;base64,AAAA'
const readHere = vi.fn(() => Promise.resolve('Mug 24'))
beforeEach(() => vi.clearAllMocks())

it.each([
  [' Mug 24\nBowl 32 ', 'Mug 24\nBowl 32'],
  ['Some shapes. [No text detected]', ''],
  ['', ''],
])('takes %j as %j', async (content, text) => {
  complete.mockResolvedValue({ id: 'chat-1', content })
  expect(await extractElementText(picture, readHere)).toEqual({ text })
  expect(JSON.stringify(complete.mock.lastCall)).toContain(picture)
  expect(readHere).not.toHaveBeenCalled()
})

it('reads printed text here where no AI is connected, and passes on what fails', async () => {
  complete.mockRejectedValue(new NoAIProviderError())
  expect(await extractElementText(picture, readHere)).toEqual({ text: 'Mug 24', isPrintedOnly: true })
  complete.mockRejectedValue(new Error('Down'))
  await expect(extractElementText(picture, readHere)).rejects.toThrow('Down')
})
