/*
 * Follows projects and folders through searching, moving, dragging, deleting and starting
 * something new. Each test has its own workspace, with folders and projects stored through the
 * API, and then works in the page like a user. Where a project lies is read from what a folder
 * shows or from the label on a search result; the last test asks the database instead. Undo is
 * checked by looking for the project where it was before.
 */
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
  // Waiting for the project that does not match shows that the search has taken effect before a
  // result is opened.
  await expect(page.getByRole('link', { name: 'Glaze chart' })).toBeHidden()
  await page.getByRole('link', { name: 'Fair cups' }).click()
  await expect(page.getByRole('button', { name: 'Fair cups' })).toBeVisible()
  await page.getByRole('link', { name: 'Back to projects' }).click()
  // The search words and the narrowed list both have to survive the trip to the editor and back.
  await expect(page.getByRole('searchbox', { name: 'Search projects' })).toHaveValue('fair')
  await expect(page.getByRole('link', { name: 'Fair plates' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'Glaze chart' })).toBeHidden()
})

test('projects are dragged into a new folder together, and go back to where each came from', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Sorted kiln')
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  const { data } = await client.functions.invoke('dam-folder-operations', {
    body: { operation: 'create', workspace_id, name: 'Old fairs' },
  })
  // The two fairs start in different places, one at the top level and one inside "Old fairs". An
  // undo that sent both to the same folder would therefore be noticed.
  for (const [name, folder_id] of [
    ['Fair cups', null],
    ['Fair plates', data.folder.id],
    ['Glaze chart', null],
  ])
    await client.functions.invoke('projects-api', {
      body: { id: crypto.randomUUID(), workspace_id, name, pages, folder_id },
    })

  await signIn(page, email, '/create/projects')
  // An exact name is needed because Playwright otherwise accepts any link whose name merely
  // contains the words.
  const project = (name: string) => page.getByRole('link', { name, exact: true })
  await expect(project('Glaze chart')).toBeVisible()
  // The top level shows what lies directly in it, not what is inside a folder.
  await expect(project('Fair plates')).toBeHidden()
  await page.getByRole('button', { name: 'New Folder' }).click()
  await page.getByLabel('Name', { exact: true }).fill('Spring fair')
  await page.getByRole('button', { name: 'Create folder' }).click()
  await expect(page.getByRole('link', { name: 'Spring fair' })).toBeVisible()

  // A search finds projects in all folders, and says in which one they lie.
  await page.getByRole('searchbox', { name: 'Search projects' }).fill('fair')
  await expect(page.getByRole('article').filter({ hasText: 'Fair plates' })).toContainText('Old fairs')
  await page.getByRole('checkbox', { name: 'Choose Fair cups' }).check({ force: true })
  await page.getByRole('checkbox', { name: 'Choose Fair plates' }).check({ force: true })
  await page.getByRole('toolbar', { name: 'Selection' }).getByRole('button', { name: 'Move to…' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Spring fair' }).click()
  // The exact name keeps this to the button that confirms the move; a loose match would also
  // accept longer names that contain the word.
  await page.getByRole('dialog').getByRole('button', { name: 'Move', exact: true }).click()
  await expect(page.getByText('2 items moved to folder')).toBeVisible()
  await expect(page.getByRole('article').filter({ hasText: 'Fair plates' })).toContainText('Spring fair')
  await page.getByRole('button', { name: 'Undo' }).click()
  // Undo sends each project to its own former place. This line checks the one from "Old fairs";
  // the drag below, which starts at the top level, needs the other to be back there.
  await expect(page.getByRole('article').filter({ hasText: 'Fair plates' })).toContainText('Old fairs')

  // Clearing the search brings back the view of the top level, where the project and the new
  // folder are both on screen for the drag.
  await page.getByRole('searchbox', { name: 'Search projects' }).fill('')
  await project('Fair cups').dragTo(page.getByRole('link', { name: 'Spring fair' }))
  await expect(project('Fair cups')).toBeHidden()
  await page.getByRole('link', { name: 'Spring fair' }).click()
  await expect(page.getByRole('heading', { name: 'Spring fair' })).toBeVisible()
  await expect(project('Fair cups')).toBeVisible()
  await expect(project('Glaze chart')).toBeHidden()
})

test('a deleted folder leaves its projects one level up, and takes them back with one press', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Tidy kiln')
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  // Without a parent the field is undefined, which JSON leaves out of the request, and the folder
  // is made at the top level. The id that comes back serves as the parent of the next folder.
  const newFolder = async (name: string, parent_id?: string) => {
    const body = { operation: 'create', workspace_id, name, parent_id }
    return (await client.functions.invoke('dam-folder-operations', { body })).data.folder.id as string
  }
  const fairs = await newFolder('Fairs')
  const folder_id = await newFolder('Spring fair', fairs)
  await client.functions.invoke('projects-api', {
    body: { id: crypto.randomUUID(), workspace_id, name: 'Fair cups', pages, folder_id },
  })

  // The page opens inside "Fairs", the parent. It shows the folder "Spring fair" but not the
  // project within, and after the deletion it is the other way round.
  await signIn(page, email, `/create/projects?folder=${fairs}`)
  const folder = page.getByRole('link', { name: 'Spring fair' })
  const project = page.getByRole('link', { name: 'Fair cups', exact: true })
  await expect(folder).toBeVisible()
  await expect(project).toBeHidden()
  await folder.hover()
  // The row is found through the link it contains, so the menu opened is the one of this folder.
  await page.getByRole('listitem').filter({ has: folder }).getByRole('button').click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await expect(project).toBeVisible()
  await expect(folder).toBeHidden()
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(folder).toBeVisible()
  await expect(project).toBeHidden()
})

test('what is begun from a folder lies in it', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'New kiln')
  const body = { operation: 'create', workspace_id, name: 'Spring fair' }
  const { data } = await client.functions.invoke('dam-folder-operations', { body })
  const folder = data.folder.id as string
  // Reads the stored projects of the workspace as strings such as "design true", where the second
  // word tells whether the project lies in the folder. Sorting makes the result independent of the
  // order in which rows arrive.
  const there = async () =>
    (await client.from('studio_projects').select('kind, folder_id').eq('workspace_id', workspace_id)).data
      ?.map((one) => `${one.kind} ${one.folder_id === folder}`)
      .toSorted()
  await signIn(page, email, `/create/projects?folder=${folder}`)
  await page.getByRole('button', { name: 'New Project' }).first().click()
  await page.getByRole('button', { name: 'Create design' }).click()
  await page.getByRole('button', { name: 'Table of 2 rows and 3 columns' }).click()
  // Saving happens some time after the table is added, so the database is asked until the answer
  // fits. The list must match as a whole: a second project, or one outside the folder, would fail.
  await expect.poll(there).toEqual(['design true'])
})
