import { createHash } from 'node:crypto'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, test } from '@playwright/test'
import { halden } from '~/backend/server/samples/sample'
import { member } from '~/tools/testPeople'
import { newDesign } from './design'

/** Another site, which shows an address within its page. */
async function openSite(framed: () => string) {
  const server = createServer((_, answer) => {
    answer.setHeader('content-type', 'text/html').end(`<iframe width="1400" height="700" src="${framed()}"></iframe>`)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  const close = () => {
    server.close()
    server.closeAllConnections()
  }
  return { address: `http://127.0.0.1:${port}`, close }
}

test('a site shows and changes a design by an access, and no other site does', async ({ page, baseURL }) => {
  test.slow()
  const designId = (await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#31558c' }])).split('=')[1]!
  const token = crypto.randomUUID()
  const framed = () => `${baseURL}/embed/${token}`
  const [site, stranger] = await Promise.all([openSite(framed), openSite(framed)])
  const access = {
    workspace_id: halden,
    project_id: designId,
    token_hash: createHash('sha256').update(token).digest('hex'),
    external_user_id: 'customer-7',
    role: 'editor',
    allowed_origins: [site.address],
    expires_at: '2100-01-01T00:00:00Z',
  }
  const client = await member('maya')
  await client.from('embed_access_tokens').insert(access).throwOnError()
  try {
    await page.goto(site.address)
    const editor = page.frameLocator('iframe')
    await editor.getByRole('button', { name: 'Star', exact: true }).click()
    await expect(editor.getByText('Saved', { exact: true })).toBeVisible({ timeout: 20_000 })
    await editor.getByRole('button', { name: 'Brand', exact: true }).click()
    await expect(editor.getByText('Sign in required')).toBeVisible()
    await editor.getByRole('button', { name: 'Create brand kit' }).click()
    await expect(editor.getByRole('button', { name: 'Add color' })).toBeVisible()
    await page.reload()
    await expect(editor.locator('[data-element-id]')).toHaveCount(2)

    const refusal = page.waitForEvent('console', (line) => line.text().includes('frame-ancestors'))
    await page.goto(stranger.address)
    await refusal
    await expect(editor.locator('[data-element-id]')).toHaveCount(0)
  } finally {
    site.close()
    stranger.close()
  }
})
