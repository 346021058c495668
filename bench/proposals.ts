import { gzipSync } from 'node:zlib'
import { sampleId } from '~/backend/server/samples/sample'
import { bench } from '~/tools/bench'
import { callFunction, member } from '~/tools/testPeople'

export default bench(async ({ browser, address }) => {
  const link = { kind: 'proposal', id: sampleId('Proposal Wedding collection') }
  const { secret } = await callFunction(await member('maya'), 'link-address', link)
  const page = await (await browser.newContext({ baseURL: address })).newPage()
  const scripts: Promise<number>[] = []
  const questions: string[] = []
  page.on('response', (response) => {
    const { pathname } = new URL(response.url())
    if (/^\/(rest|functions)\//.test(pathname)) questions.push(pathname)
    if (pathname.endsWith('.js')) scripts.push(response.body().then((body) => gzipSync(body).length))
  })
  await page.goto(`/p/proposal/${secret}`)
  await page.getByRole('button', { name: 'Accept' }).waitFor()
  const sizes = await Promise.all(scripts)
  return {
    'A proposal for its customer, script (gzip)': `${Math.round(sizes.reduce((sum, size) => sum + size, 0) / 1000)} kB`,
    'The same, requests to the backend (at most 2)': `${questions.length}`,
  }
})
