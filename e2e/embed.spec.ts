/*
 * Shows that an access token for one design works only in a frame on the website it was made for.
 * Two sites serve the same markup, but only one is entered as an allowed origin. The test tries
 * the allowed site, the other one, the bare address without a frame, and the allowed site again
 * after the token has ended.
 */
import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { openSite } from './openSite'
import { signIn } from './signIn'

test('a site shows and changes a design by a code that somebody made for it, no other site does, and none after its end', async ({
  page,
  context,
  baseURL,
}) => {
  test.slow()
  // Keeps what follows the first equals sign, which is the design's id. The design starts with one
  // element, which matters for the count further down.
  const designId = (await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#31558c' }])).split('=')[1]!
  let token = ''
  // A function, as is the markup, so that the token is read when it is called. The token cannot
  // exist earlier: making it takes the address of a site that is already open.
  const framed = () => `${baseURL}/embed/${token}`
  const markup = () => `<iframe width="1400" height="700" src="${framed()}"></iframe>`
  const [site, stranger] = await Promise.all([openSite(markup), openSite(markup)])
  try {
    const settings = await context.newPage()
    await signIn(settings, 'maya', `/settings/embed?project=${designId}`)
    await settings.getByRole('radio', { name: 'Read & Write (edit)' }).click()
    await settings.getByLabel('Allowed Origins').fill(site.address)
    await settings.getByRole('button', { name: 'Generate access token' }).click()
    token = (await settings.getByRole('region', { name: 'Raw Token' }).locator('pre').textContent()) ?? ''

    await page.goto(site.address)
    const editor = page.frameLocator('iframe')
    await editor.getByRole('button', { name: 'Star', exact: true }).click()
    await expect(editor.getByText('Saved', { exact: true })).toBeVisible({ timeout: 20_000 })
    await editor.getByRole('button', { name: 'Brand', exact: true }).click()
    await expect(editor.getByText('Sign in required')).toBeVisible()
    await editor.getByRole('button', { name: 'Create brand kit' }).click()
    await expect(editor.getByRole('button', { name: 'Add color' })).toBeVisible()
    await page.reload()
    // One rectangle from the start plus the star just added makes two; counting after a reload
    // shows that the star was stored.
    await expect(editor.locator('[data-element-id]')).toHaveCount(2)

    // Listening starts before the visit because the browser reports the blocked frame while the
    // page loads. Waiting for that report also gives the zero below its meaning, as a frame still
    // loading has no elements either.
    const refusal = page.waitForEvent('console', (line) => line.text().includes('frame-ancestors'))
    await page.goto(stranger.address)
    await refusal
    await expect(editor.locator('[data-element-id]')).toHaveCount(0)

    await page.goto(framed())
    await expect(page.getByRole('heading', { name: 'This opens only on the website' })).toBeVisible()

    const code = settings.getByRole('listitem').filter({ hasText: site.address })
    await code.getByRole('button', { name: /^End/ }).click()
    await expect(code).toBeHidden()
    await page.goto(site.address)
    await expect(editor.getByRole('heading', { name: 'Your access has ended' })).toBeVisible()
  } finally {
    site.close()
    stranger.close()
  }
})
