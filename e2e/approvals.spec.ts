/*
 * Follows requests for approval and goals at risk from the person who raises them to the one who
 * has to act. The first two tests keep two browser contexts open at once, so a decision made in
 * one has to show up in the other without a reload. Records that would be slow to build by hand
 * are inserted through a signed-in client, and the rest goes through the pages. The last test
 * works with one person, from a new objective to the list of goals at risk.
 */
import { expect, test } from '@playwright/test'
import '~/tools/socket.mjs'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { member } from '~/tools/testPeople'
import { newTeam } from './people'
import { signIn } from './signIn'

test('an approval is taken over and rejected, while whoever asked looks on', async ({ page, browser }) => {
  // The random suffix keeps this title apart from those of earlier runs, as the sample workspace
  // is shared and the link is later found by its title.
  const title = `Wedding plates ${crypto.randomUUID().slice(0, 8)}`
  const id = crypto.randomUUID()
  const nadia = await member('nadia')
  const approver_ids = [sampleId('Priya Raman'), sampleId('Jonas Lind')]
  const asked = { id, workspace_id: halden, entity_type: 'deal', approval_type: 'deal_discount', approver_ids }
  const trigger_context = { deal_title: title, deal_amount: 1250, deal_currency: 'NOK' }
  // The row is inserted with the asker's own client, so the request comes from the same person who
  // looks on later. A refused insert throws here instead of showing up as a missing link.
  await nadia
    .from('workflow_approvals')
    .insert({ ...asked, source_app: 'crm', trigger_context })
    .throwOnError()
  // A context of its own has its own cookies, so both people can be signed in at the same time.
  const asker = await (await browser.newContext()).newPage()
  // The asker's page is open on the approval before anything is decided. It is not loaded again,
  // so what it shows later must have reached it by itself.
  await Promise.all([signIn(asker, 'nadia', `/essentials/flow/approvals/${id}`), signIn(page, 'priya')])

  await page.getByRole('link', { name: 'Approvals' }).click()
  await page.getByRole('link', { name: title }).click()
  await expect(page.getByText('NOK 1,250')).toBeVisible()
  await page.getByRole('main').getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Take over' }).click()
  await expect(asker.getByText('In review')).toBeVisible()

  // The first press opens the field for the reason, and the second one, after the reason is filled
  // in, sends the rejection.
  await page.getByRole('button', { name: 'Reject' }).click()
  await page.getByLabel('Reason').fill('Our prices are fixed until spring')
  await page.getByRole('button', { name: 'Reject' }).click()
  await expect(asker.getByText('Our prices are fixed until spring')).toBeVisible()
  // Once rejected, the approval must offer no further decision to the approver.
  await expect(page.getByRole('button', { name: 'Approve' })).toHaveCount(0)
})

test('a design is judged by how it looks now, and leaves as soon as somebody has agreed', async ({ page, browser }) => {
  const { owner, member, workspace_id } = await newTeam(page.request, 'Kiln of posters')
  // The text element starts as “Open” and is changed in the editor, so that the project differs
  // from its template before approval is asked for.
  const line = { id: 'line', type: 'text', text: 'Open', x: 40, y: 40, width: 400, height: 50, fontSize: 40 }
  const size = { width: 600, height: 400, unit: 'px' }
  const template = {
    id: crypto.randomUUID(),
    workspace_id,
    scope: 'tenant',
    project_type: 'design',
    name: 'Poster',
    ...size,
  }
  const pages = [{ id: 'p1', name: 'Front', width: 600, height: 400, elements: [line] }]
  // This permission is what makes the export of a project from this template ask for approval
  // first.
  const project_data = { template_permission: { design_download: 'restricted' } }
  await owner.client
    .from('design_templates')
    .insert({ ...template, pages, project_data })
    .throwOnError()

  await signIn(page, member.email, `/create/editor?from=${template.id}`)
  await page.locator('[role="application"] [data-element-id="line"]').dblclick()
  await page.keyboard.type('Closed')
  // Escape ends the typing in the element before the export is opened.
  await page.keyboard.press('Escape')
  const exporting = page.getByRole('dialog', { name: 'Export design' })
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  await exporting.getByRole('button', { name: 'Export' }).click()
  const asking = page.getByRole('dialog', { name: 'Request approval' })
  await expect(asking).toBeVisible()
  // Whoever asks need not rest before the others see it.
  const pictureOf = async () => {
    // Each poll moves the mouse to a random place between 10 and 110 pixels from the left, so the
    // page sees steady activity. The picture has to be stored although the person keeps moving.
    await page.mouse.move(10 + Math.random() * 100, 10)
    // The project is found by the template it was made from, as its own id is not known here. The
    // query is sent when it is awaited below, and single() demands exactly one such project.
    const project = owner.client.from('studio_projects').select('thumbnail_url').eq('source_template_id', template.id)
    return (await project.single().throwOnError()).data.thumbnail_url
  }
  // The request goes out after the stored picture exists, since the approver is expected to see it
  // in the figure.
  await expect.poll(pictureOf, { intervals: [500] }).toContain('/design-thumbnails/')
  await asking.getByRole('button', { name: 'Request approval' }).click()

  const decider = await (await browser.newContext()).newPage()
  await signIn(decider, owner.email, '/essentials/flow/approvals')
  await decider.getByRole('link', { name: 'Poster' }).click()
  await expect(decider.getByRole('figure').getByRole('img', { name: 'Poster' })).toBeVisible()
  // The export dialog is opened before the decision and stays open, so the message must vanish
  // from it as soon as the owner approves.
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  await expect(exporting).toContainText('Somebody has to approve')
  await decider.getByRole('button', { name: 'Approve' }).click()
  await expect(exporting).not.toContainText('Somebody has to approve')

  await page.goto('/create/projects?view=pictures')
  await page.getByRole('button', { name: 'More actions for Poster' }).click()
  await page.getByRole('menuitem', { name: 'Download' }).click()
  // A format on offer in the menu shows that the approval also counts outside the editor.
  await expect(page.getByRole('menuitem', { name: 'PDF', exact: true })).toBeVisible()
})

test('a goal that a project serves is at risk, and waits in My Work', async ({ page }) => {
  const goal = `Every shelf is full ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'jonas', '/essentials/open/okrs')
  await page.getByRole('button', { name: 'New Objective' }).click()
  const dialog = page.getByRole('dialog', { name: 'New Objective' })
  // The objective's name contains the name of its key result. That is why the goal is later looked
  // up with exact, which would otherwise match both.
  await dialog.getByLabel('What do you want to reach?').fill(`Objective of ${goal}`)
  await dialog.getByLabel('Key result 1').fill(goal)
  await dialog.getByLabel('Key result 2').fill('Nobody waits for plates')
  await dialog.getByRole('button', { name: 'Create objective' }).click()

  await page.getByRole('button', { name: goal, exact: true }).click()
  await page.getByRole('combobox', { name: 'Link a project' }).click()
  await page.getByRole('option', { name: 'Nordhem launch' }).click()
  await expect(page.getByRole('link', { name: 'Nordhem launch' })).toBeVisible()
  await page.getByRole('button', { name: `How is it going: ${goal}` }).click()
  await page.getByRole('menuitemcheckbox', { name: 'At risk' }).click()
  await page.getByRole('button', { name: 'Objective', exact: true }).click()
  await page.getByRole('button', { name: 'All objectives' }).click()
  // The project was linked to the key result, yet it is counted at the objective above it.
  await expect(page.getByRole('button', { name: `Objective of ${goal}` })).toContainText('1 project')

  await page.getByRole('link', { name: 'My Work' }).click()
  await page.getByRole('region', { name: 'Goals at risk' }).getByText(goal, { exact: true }).click()
  await expect(page.getByRole('dialog', { name: 'Key result' })).toContainText('Nordhem launch')
})
