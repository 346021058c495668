import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it } from 'vitest'
import type { Provider } from '~/backend/functions/core/ai/provider'
import { linksOf } from '~/packages/core/marketing/campaignMail'
import { translateLetter } from './translateLetter'

/** Translates by writing in capitals. Asked for "xx" it forgets the fields. */
const server = createServer((request, response) => {
  void request.toArray().then((pieces) => {
    const { messages } = JSON.parse(Buffer.concat(pieces).toString())
    const isBad = messages[0].content.includes('"xx"')
    const texts = (JSON.parse(messages[1].content).texts as string[]).map((text) =>
      isBad ? 'Hei' : text.replace(/\{[^}]*\}|[^{}]+/g, (part) => (part.startsWith('{') ? part : part.toUpperCase())),
    )
    response.writeHead(200, { 'content-type': 'application/json' })
    response.end(JSON.stringify({ choices: [{ message: { content: JSON.stringify({ texts }) } }] }))
  })
})
let provider: Provider

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  provider = { address, key: '', model: '', spend: async () => undefined, note: async () => undefined }
})
afterAll(() => server.close())

const letter = {
  subject: 'Cups for {first_name}',
  html_content:
    '<p>Hello {first_name}, a &lt; b <b>today</b> only</p><a href="https://halden.example/cups">https://halden.example/cups</a>',
}

it('translates the words of a mail and leaves its tags, links and fields', async () => {
  const translated = await translateLetter(provider, letter, 'no')
  expect(translated).toEqual({
    subject: 'CUPS FOR {first_name}',
    html_content:
      '<p>HELLO {first_name}, A &lt; B <b>TODAY</b> ONLY</p><a href="https://halden.example/cups">https://halden.example/cups</a>',
  })
  expect(linksOf(translated.html_content)).toEqual(linksOf(letter.html_content))
})

it('takes no translation that lost the name of the reader', async () => {
  await expect(translateLetter(provider, letter, 'xx')).rejects.toThrow('no usable translation')
})
