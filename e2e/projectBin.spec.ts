/*
 * Checks what happens to several projects chosen at once: trash, undo, deletion for good, download
 * and archive. Each test makes its own workspace and stores its projects through the API before
 * signing in, so the exact counts and the empty archive at the end hold whatever other tests leave
 * behind. A small helper in each test ticks the cards and presses a button of the selection
 * toolbar.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('projects of different kinds go into the bin together and come back, and one is deleted for good', async ({
  page,
}) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Tidy kiln')
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  for (const [name, project_type] of [
    ['Fair poster', 'design'],
    ['Fair photo', 'photo'],
    ['Fair letter', 'document'],
  ])
    await client.functions.invoke('projects-api', {
      body: { id: crypto.randomUUID(), workspace_id, name, pages, project_type },
    })

  await signIn(page, email, '/create/projects')
  // Runs twice, because the first round is undone. It ends by waiting until a card is gone, so the
  // next step does not act on the old list.
  const binAll = async () => {
    // With force, Playwright ticks the box without first waiting for it to be visible and
    // uncovered.
    for (const name of ['Fair poster', 'Fair photo', 'Fair letter'])
      await page.getByRole('checkbox', { name: `Choose ${name}` }).check({ force: true })
    await page.getByRole('toolbar', { name: 'Selection' }).getByRole('button', { name: 'Move to trash' }).click()
    await expect(page.getByText('3 projects moved to Trash')).toBeVisible()
    await expect(page.getByRole('link', { name: 'Fair letter' })).toBeHidden()
  }
  await binAll()
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(page.getByRole('link', { name: 'Fair letter' })).toBeVisible()
  await binAll()

  await page.getByRole('tab', { name: 'Trash' }).click()
  // One line for each project in the trash: three now, and two after the photo is deleted for
  // good.
  await expect(page.getByText('Deletes in 30 days')).toHaveCount(3)
  await page.getByRole('button', { name: 'More actions for Fair photo' }).click()
  await page.getByRole('menuitem', { name: 'Delete for good' }).click()
  await expect(page.getByRole('heading', { name: 'Delete Fair photo for good?' })).toBeVisible()
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await expect(page.getByRole('link', { name: 'Fair photo' })).toBeHidden()
  await expect(page.getByText('Deletes in 30 days')).toHaveCount(2)
})

test('several projects are saved as one file, archived together, and found in the archive', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Packed kiln')
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  for (const name of ['Fair cups', 'Fair plates'])
    await client.functions.invoke('projects-api', { body: { id: crypto.randomUUID(), workspace_id, name, pages } })

  await signIn(page, email, '/create/projects')
  // Ticks both projects before pressing the given button. Ticking a box that is already ticked
  // changes nothing, so the second call works whether or not the download cleared the selection.
  const chosen = async (act: string) => {
    for (const name of ['Fair cups', 'Fair plates'])
      await page.getByRole('checkbox', { name: `Choose ${name}` }).check({ force: true })
    await page.getByRole('toolbar', { name: 'Selection' }).getByRole('button', { name: act }).click()
  }
  // The wait is set up before the helper presses the button, so that a quick download is not
  // missed.
  const download = page.waitForEvent('download')
  await chosen('Download')
  expect((await download).suggestedFilename()).toBe('My Projects.zip')

  await chosen('Archive')
  await expect(page.getByText('2 projects archived')).toBeVisible()
  await expect(page.getByRole('link', { name: 'Fair cups' })).toBeHidden()
  await page.getByRole('tab', { name: 'Archived' }).click()
  await expect(page.getByRole('link', { name: 'Fair plates' })).toBeVisible()
  // The undo is still on offer after the change of tab, and it empties the archive that is being
  // looked at.
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(page.getByText('Nothing is archived')).toBeVisible()
})
