import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { ALL_FORMATS, BufferSource, BufferTarget, Conversion, Input, Output, WebMOutputFormat } from 'mediabunny'
import { expect, it, onTestFinished } from 'vitest'
import type { StoredFiles } from '~/backend/server/storage/storedFiles'
import { writeDown } from './writeDown'

/** A transcription that says how much sound it was sent. */
async function newProvider() {
  const heard: { audio: string }[] = []
  const server = createServer((request, response) => {
    let body = ''
    request.on('data', (piece: Buffer) => (body += piece.toString()))
    request.on('end', () => {
      heard.push(JSON.parse(body) as { audio: string })
      response.end(JSON.stringify({ text: 'Good.', words: [{ text: 'Good.', start: 1, speaker_id: 'a' }] }))
    })
  })
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
  onTestFinished(() => void server.close())
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  return {
    heard,
    provider: { address, key: '', model: '', spend: () => Promise.resolve(), note: () => Promise.resolve() },
  }
}

const film = new Uint8Array(readFileSync('backend/sample/videos/films/wire-cut.webm'))

/** The same film without its sound. */
async function silence(content: Uint8Array<ArrayBuffer>) {
  const target = new BufferTarget()
  const input = new Input({ source: new BufferSource(content), formats: ALL_FORMATS })
  const output = new Output({ format: new WebMOutputFormat(), target })
  await (await Conversion.init({ input, output, audio: { discard: true }, showWarnings: false })).execute()
  return new Uint8Array(target.buffer!)
}

const stored = (content: Uint8Array<ArrayBuffer>) => {
  const files = {
    read: (_: string, start: number, end: number) => new Blob([content.subarray(start, end + 1)]).stream(),
  } as unknown as StoredFiles
  return { file: { version: '', metadata: { size: content.length, mimetype: 'video/webm' } }, files }
}

it('sends of a film its sound alone, and of a silent one nothing', async () => {
  const { heard, provider } = await newProvider()
  const [loud, silent] = [stored(film), stored(await silence(film))]
  expect((await writeDown(loud.file, loud.files, provider))?.text).toBe('Good.')
  expect(heard[0]?.audio).toMatch(/^data:audio\//)
  expect(heard[0]?.audio.length).toBeLessThan(film.length)
  expect(await writeDown(silent.file, silent.files, provider)).toBeUndefined()
})
