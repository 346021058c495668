import { resolve } from 'node:path'

const tool = (name: string) => import(resolve(`tools/${name}.mjs`))

/** A backend that the tests of one file may hold up, which those of others would notice. Gives back how to end it. */
export async function openAttackedBackend(script?: string): Promise<() => Promise<void>> {
  const { ownData } = await tool('ownData')
  const { folder, settings, remove } = await ownData()
  const { startBackend } = await tool('startBackend')
  const backend = await startBackend(folder, script, settings)
  const { TEST_BACKEND, TEST_SERVICE_KEY } = process.env
  const { serviceKey } = await tool('runBackend')
  Object.assign(process.env, { TEST_BACKEND: backend.address, TEST_SERVICE_KEY: await serviceKey(folder) })
  return async () => {
    Object.assign(process.env, { TEST_BACKEND, TEST_SERVICE_KEY })
    await backend.stop()
    await remove()
  }
}

/** The longest that `ask` took while something else went on, as a part of the time that this took. */
export async function longestWait(ask: () => PromiseLike<unknown>, meanwhile: Promise<unknown>): Promise<number> {
  let longest = 0
  let isOver = false
  const begun = performance.now()
  void meanwhile.finally(() => (isOver = true))
  while (!isOver) {
    const start = performance.now()
    await ask()
    longest = Math.max(longest, performance.now() - start)
  }
  return longest / (performance.now() - begun)
}
