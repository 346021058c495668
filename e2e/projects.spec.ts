/*
 * Covers the life of a design: beginning it, saving, finding it again, sharing it, returning to
 * older versions and starting from a template. Some tests use sample people and sample designs,
 * while others create a workspace of their own and prepare it through the signed-in client. The
 * page is then driven by its visible names, and the stored row is checked directly where the
 * screen alone would not prove a save. Several tests also try an address that must be refused.
 */
import { expect, test } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { mailedLink } from './outbox'
import { newOwner, newPerson } from './people'
import { signIn } from './signIn'

test('a presentation is begun, renamed, found again, deleted and brought back', async ({ page }) => {
  // This account is shared with other tests and earlier runs, so the random part is what tells
  // this presentation from the rest.
  const name = `Kiln evening ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'priya', '/create')
  await page.getByRole('link', { name: 'Presentation' }).click()
  await expect(page.getByRole('spinbutton', { name: 'W' })).toHaveValue('1,920')
  await expect(page.getByRole('spinbutton', { name: 'H' })).toHaveValue('1,080')
  // Nothing is stored before somebody writes the title.
  await page.getByRole('application').getByText('Title', { exact: true }).click()
  await page.keyboard.type('Kiln evening')
  await page.getByRole('link', { name: 'Back to projects' }).click()

  // Other untitled presentations may be in the list; the first is taken to be the one just made.
  await page.getByRole('button', { name: 'More actions for Untitled presentation' }).first().click()
  await page.getByRole('menuitem', { name: 'Rename' }).click()
  await page.getByLabel('Name', { exact: true }).fill(name)
  await page.keyboard.press('Enter')
  // Cutting five characters drops "Kiln " and leaves "evening" with the random part, so the search
  // has to match in the middle of a name.
  await page.getByRole('searchbox', { name: 'Search projects' }).fill(name.slice(5))
  const card = page.getByRole('link', { name, exact: true })
  await expect(card).toBeVisible()

  await page.getByRole('button', { name: `More actions for ${name}` }).click()
  await page.getByRole('menuitem', { name: 'Move to trash' }).click()
  // The search is still in force and fits one project, so binning that project leaves no match at
  // all.
  await expect(page.getByText('No projects match')).toBeVisible()
  await page.getByRole('button', { name: 'Undo' }).click()
  await card.click()
  await expect(page.getByRole('button', { name })).toBeVisible()
})

test('a link to a design opens its workspace to members, and says to others that it is not theirs', async ({
  page,
  browser,
}) => {
  const address = `/create/editor?design=${sampleId('Shop window, December')}`
  await signIn(page, 'oskar', address)
  await expect(page.getByRole('button', { name: 'Shop window, December' })).toBeVisible()
  await page.getByRole('link', { name: 'Back to projects' }).click()
  // Following the link also switched the workspace: going back leads to the projects of the one
  // the design belongs to.
  await expect(page.getByRole('banner').getByText('Halden Shop')).toBeVisible()

  // A page made directly from the browser gets its own context, so the second person's session
  // does not replace the first.
  const other = await browser.newPage()
  await signIn(other, 'priya', address)
  await expect(other.getByRole('heading', { name: 'You don’t have access' })).toBeVisible()
  await expect(other.getByText('This design belongs to another workspace')).toBeVisible()
})

test('somebody without a workspace edits the design that was shared with them, and finds no other', async ({
  page,
}) => {
  const { client, workspace_id } = await newOwner(page.request, 'Guest kiln')
  const { email } = await newPerson(page.request, 'Emma Vik')
  const id = crypto.randomUUID()
  const pages = [{ id: 'p1', name: 'Cup', width: 400, height: 300, elements: [] }]
  await client.functions.invoke('projects-api', { body: { id, workspace_id, name: 'Cup for Emma', pages } })
  // With notify set, the grant also sends the mail whose link is read below.
  const grant = { design_id: id, email, role: 'editor', notify: true }
  await client.functions.invoke('grant-design-access', { body: grant })

  // The mailed link carries the address of the design in its redirect parameter. The guest signs
  // in and goes straight there.
  const mailed = new URL(await mailedLink(page.request, email))
  await signIn(page, email, mailed.searchParams.get('redirect') ?? '')
  await page.getByRole('button', { name: 'Circle', exact: true }).click()
  await page.keyboard.press('Control+s')
  // A Supabase query is sent when it is awaited, so each round of the poll asks again. The owner's
  // client does the asking, which shows that the guest's save reached the owner's design.
  const design = client.from('workspace_design_projects').select('current_version').eq('id', id)
  await expect.poll(async () => (await design).data).toEqual([{ current_version: 1 }])
  await expect(page.getByRole('button', { name: 'Share' })).toBeHidden()
  await expect(page.getByRole('button', { name: 'Export' })).toBeHidden()

  await page.goto(`/create/editor?design=${sampleId('Autumn glazes')}`)
  await expect(page.getByRole('heading', { name: 'You don’t have access' })).toBeVisible()
})

test('what a design held before its first save is brought back, and taken away again', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Kiln of versions')
  const id = crypto.randomUUID()
  const jar = { id: 'jar', type: 'circle', name: 'Round jar', x: 50, y: 50, width: 200, height: 200, fill: '#b9563a' }
  const pages = [{ id: 'p1', name: 'Jar', width: 400, height: 300, elements: [jar] }]
  await client.functions.invoke('projects-api', { body: { id, workspace_id, name: 'One jar', pages } })

  await signIn(page, email, `/create/editor?design=${id}`)
  await page.getByRole('button', { name: 'Layers' }).click()
  // A locator is looked up afresh at each use, so this one still works after the panel has been
  // closed and opened again.
  const layer = page.getByRole('complementary', { name: 'Layers' }).getByText('Round jar')
  await layer.click()
  await page.keyboard.press('Delete')
  await page.keyboard.press('Control+s')
  await expect(layer).toBeHidden()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'One jar' }).click()
  await page.getByRole('menuitem', { name: 'Versions' }).click()
  const history = page.getByRole('complementary', { name: 'History' })
  // The save recorded the deletion as a version of its own, and that version is the current one.
  await expect(history.getByRole('button', { name: /^Delete/ })).toHaveAttribute('aria-current', 'true')
  await history.getByRole('button', { name: /^How it began/ }).click()
  const question = page.getByRole('dialog')
  // From the preview the first press asks and shows what would change; the second press below
  // carries it out.
  await question.getByRole('button', { name: 'Restore' }).click()
  await expect(question).toContainText('This will add 1 component compared to current.')
  await question.getByRole('button', { name: 'Restore' }).click()
  await page.getByRole('button', { name: 'Layers' }).click()
  await expect(layer).toBeVisible()

  await page.getByRole('button', { name: 'One jar' }).click()
  await page.getByRole('menuitem', { name: 'Versions' }).click()
  // Restoring straight from the list skips the preview, so here a single confirmation follows.
  await history.getByRole('button', { name: 'Restore “Deleted round jar”' }).click()
  await question.getByRole('button', { name: 'Restore' }).click()
  // The way back is offered for a moment: no panel is opened meanwhile.
  const drawn = page.locator('[data-element-id="jar"]')
  // The element is looked for on the canvas by the id it was stored with. Going back to the
  // deletion takes the jar away, and "Back to my work" draws it again.
  await expect(drawn).toHaveCount(0)
  await page.getByRole('button', { name: 'Back to my work' }).click()
  await expect(drawn.first()).toBeVisible()
})

test('a design begins with the pages and the rules of a template, or with pages laid ready for it', async ({
  page,
}) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Kiln of templates')
  const cup = { id: 'cup', type: 'circle', name: 'Cup', x: 50, y: 50, width: 200, height: 200, fill: '#b9563a' }
  const pages = [{ id: 'p1', name: 'Front', width: 420, height: 300, elements: [cup] }]
  const template = { workspace_id, scope: 'tenant', project_type: 'design', name: 'Cup card' }
  // The template forbids downloads. A design begun from it must take over that rule along with the
  // pages, which is why the export below is refused.
  const { data } = await client
    .from('design_templates')
    .insert({ ...template, pages, permissions: { locked: true, design_download: 'deny' } })
    .select('id')
    .single()
    .throwOnError()

  const width = page.getByRole('spinbutton', { name: 'W' })
  await signIn(page, email, `/create/editor?from=${data.id}&wsid=${workspace_id}`)
  await expect(page.getByRole('button', { name: 'Cup card' })).toBeVisible()
  // The width of 420 comes from the stored page and shows that the template's pages were used.
  await expect(width).toHaveValue('420')
  await page.getByRole('button', { name: 'Export' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Export' }).click()
  await expect(page.getByText('Cannot export')).toBeVisible()

  // Session storage outlives a change of address within the same tab, so the editor finds the
  // pages after the next step. The name "Untitled design" shows that no stored template was
  // involved.
  await page.evaluate((text) => sessionStorage.setItem('design-studio-template-pages', text), JSON.stringify(pages))
  await page.goto('/create/editor?mode=template')
  await expect(page.getByRole('button', { name: 'Untitled design' })).toBeVisible()
  await expect(width).toHaveValue('420')

  // This is a readable name and not the id of a template, so the editor has to say that nothing
  // was found.
  await page.goto('/create/editor?from=cup-card')
  await expect(page.getByRole('heading', { name: 'This template does not exist' })).toBeVisible()
})
