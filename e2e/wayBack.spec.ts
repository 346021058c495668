import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('whoever opens a design from a folder of Files comes back there, and stays while it cannot be saved', async ({
  page,
}) => {
  test.slow()
  const { client, email, workspace_id } = await newOwner(page.request, 'Fair kiln')
  const { data } = await client.functions.invoke('dam-folder-operations', {
    body: { operation: 'create', workspace_id, name: 'Old fairs' },
  })
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  const project = { workspace_id, name: 'Fair cups', pages, folder_id: data.folder.id }
  await client.functions.invoke('projects-api', { body: { id: crypto.randomUUID(), ...project } })

  const folder = `/brand/dam/files?folder=${data.folder.id}`
  await signIn(page, email, folder)
  const open = () => page.getByRole('link', { name: /^Fair cups/ }).click()
  const back = page.getByRole('link', { name: 'Go back' })
  await open()
  await page.getByRole('button', { name: 'Circle', exact: true }).click()
  await back.click()
  await expect(page).toHaveURL(folder)

  await open()
  await expect(page.locator('[data-element-id]')).toHaveCount(1)
  await page.route(/projects-api/, (route) => (route.request().method() === 'PATCH' ? route.abort() : route.continue()))
  await page.getByRole('button', { name: 'Circle', exact: true }).click()
  await back.click()
  const question = page.getByRole('alertdialog', { name: 'Your last changes are not saved' })
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.locator('[data-element-id]')).toHaveCount(2)
  await back.click()
  await question.getByRole('button', { name: 'Leave anyway' }).click()
  await expect(page).toHaveURL(folder)
})

test('a link names where its design leads back to, as long as that belongs to the platform', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Linked kiln')
  const id = crypto.randomUUID()
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  await client.functions.invoke('projects-api', { body: { id, workspace_id, name: 'Cup', pages } })
  for (const [back, name, address] of [
    ['https%3A%2F%2Fother.example%2Fhome', 'Back to projects', '/create/projects'],
    ['%2F%5Cother.example', 'Back to projects', '/create/projects'],
    ['%2Fcreate%2Ftemplates', 'Go back', '/create/templates'],
  ] as const) {
    await signIn(page, email, `/create/editor?design=${id}&back=${back}`)
    await page.getByRole('link', { name }).click()
    await expect(page).toHaveURL(address)
  }
})
