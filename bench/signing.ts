import { sampleId } from '~/backend/server/samples/sample'
import { bench } from '~/tools/bench'
import { callFunction, member } from '~/tools/testPeople'

export default bench(async ({ browser, address }) => {
  const signerId = sampleId('Studio rules Ida Solheim')
  const { address: link } = await callFunction(await member('ida'), 'my-signing-token', { signerId })
  const page = await (await browser.newContext()).newPage()
  const sizes: Promise<number>[] = []
  page.on('requestfinished', (request) => {
    if (request.url().endsWith('.js')) sizes.push(request.sizes().then(({ responseBodySize }) => responseBodySize))
  })
  await page.goto(new URL(link, address).href)
  await page.getByRole('button', { name: 'Signature', exact: true }).click()
  await page.getByRole('button', { name: 'Place signature' }).waitFor()
  const sum = (await Promise.all(sizes)).reduce((all, size) => all + size, 0)
  return {
    'A document that is signed, script with its dialog as it is sent (at most 120 kB)': `${Math.round(sum / 1000)} kB`,
  }
})
