import { setTimeout } from 'node:timers/promises'
import { expect, it } from 'vitest'
import { readBytes } from '~/backend/server/readText'
import { whileHeard } from './whileHeard'

/** Sends as many letters, one every 20 ms, and then ends or says nothing any more. */
const phone = (letters: number, isLost: boolean) =>
  new ReadableStream<Uint8Array<ArrayBuffer>>({
    async pull(control) {
      if (letters-- > 0) {
        await setTimeout(20)
        control.enqueue(Buffer.from('x'))
      } else if (isLost) await new Promise(() => {})
      else control.close()
    },
  })

it('reads on while something comes, and gives up a phone that says nothing any more', async () => {
  const read = (isLost: boolean) =>
    readBytes({ method: 'POST', headers: new Headers(), body: whileHeard(phone(20, isLost), 200) }, 1000)
  expect((await read(false))?.length).toBe(20)
  await expect(read(true)).rejects.toMatchObject({ status: 408 })
})
