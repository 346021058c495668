import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('whoever opens a project from a search comes back to what it found', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Fair kiln')
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  for (const name of ['Fair cups', 'Fair plates', 'Glaze chart'])
    await client.functions.invoke('projects-api', { body: { id: crypto.randomUUID(), workspace_id, name, pages } })

  await signIn(page, email, '/create/projects')
  await page.getByRole('searchbox', { name: 'Search projects' }).fill('fair')
  await expect(page.getByRole('link', { name: 'Glaze chart' })).toBeHidden()
  await page.getByRole('link', { name: 'Fair cups' }).click()
  await expect(page.getByRole('button', { name: 'Fair cups' })).toBeVisible()
  await page.getByRole('link', { name: 'Back to projects' }).click()
  await expect(page.getByRole('searchbox', { name: 'Search projects' })).toHaveValue('fair')
  await expect(page.getByRole('link', { name: 'Fair plates' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'Glaze chart' })).toBeHidden()
})
