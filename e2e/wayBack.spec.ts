import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('whoever opens a document from a folder of Files comes back there, and stays while it cannot be saved', async ({
  page,
}) => {
  test.slow()
  const { client, email, workspace_id } = await newOwner(page.request, 'Fair kiln')
  const { data } = await client.functions.invoke('dam-folder-operations', {
    body: { operation: 'create', workspace_id, name: 'Old fairs' },
  })
  const document = { name: 'Fair notes', workspace_id, folder_id: data.folder.id, project_type: 'document' }
  await client.functions.invoke('projects-api', { body: { id: crypto.randomUUID(), ...document } })

  const folder = `/brand/dam/files/workspace?folder=${data.folder.id}&view=grid`
  await signIn(page, email, folder)
  const listed = page.getByRole('link', { name: /^Fair notes/ })
  const text = page.getByRole('textbox', { name: 'Text' })
  const back = page.getByRole('link', { name: 'Go back' })
  await listed.click()
  // Until it is read nobody writes in it.
  await expect(text).toHaveAttribute('contenteditable', 'true')
  await text.click()
  await page.keyboard.type('Bring cups.')
  await back.click()
  await expect(page).toHaveURL(folder)

  await listed.click()
  await expect(text).toContainText('Bring cups.')
  await expect(text).toHaveAttribute('contenteditable', 'true')
  await page.route(/projects-api/, (route) => (route.request().method() === 'PATCH' ? route.abort() : route.continue()))
  await text.click()
  await page.keyboard.type('And plates. ')
  await back.click()
  const question = page.getByRole('alertdialog', { name: 'Your last changes are not saved' })
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect(text).toContainText('And plates.')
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
