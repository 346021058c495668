import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { askContract } from './askContract'

let answer: string | undefined
let asked = ''
const service = createServer((request, response) => {
  void request.toArray().then((pieces) => {
    asked = Buffer.concat(pieces).toString()
    if (answer === undefined) return response.writeHead(503).end()
    response.end(JSON.stringify({ choices: [{ message: { content: answer } }] }))
  })
})
beforeAll(() => new Promise<void>((done) => service.listen(0, '127.0.0.1', done)))
afterAll(() => void service.close())

const ask = () => {
  const address = `http://127.0.0.1:${(service.address() as AddressInfo).port}`
  const provider = { address, key: '', model: '', spend: async () => undefined, note: async () => undefined }
  return askContract(provider, 'Supply agreement\nValid from 2026-05-14', {
    existingCustomFields: ['Notice'],
    knownProducts: ['Breakfast plate'],
  })
}

it('takes from the answer of an AI what has the right form, and names things as the workspace does', async () => {
  const fields = { contract_name: 'Supply', contract_start: 'soon', annual_value: 10_800, currency: 'euro' }
  const products = [{ name: 'Breakfast plate', lifecycle: 'for ever' }]
  answer = JSON.stringify({ fields, products, confidence: 'high' })
  expect(await ask()).toEqual({
    fields: { contract_name: 'Supply', annual_value: 10_800 },
    products: [{ name: 'Breakfast plate', lifecycle: 'recurring' }],
    customFields: [],
    confidence: 'high',
  })
  expect(asked).toContain('Labels in use: Notice')
})

it('reads by form what an AI makes nothing of, and says that there was no answer', async () => {
  answer = 'I cannot help with that.'
  expect(await ask()).toMatchObject({ fields: { contract_start: '2026-05-14' }, confidence: 'low' })
  answer = undefined
  await expect(ask()).rejects.toThrow('The AI provider')
})
