/*
 * Follows a new company from an empty insights page to a counted saving, a changed cost and two
 * exported files. The template and the project are written straight to the tables, and the page is
 * reloaded to count them. As the company has nothing else, every amount comes from that one
 * project.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('who begins with a template reads what that saved, says what things cost, and takes the report along', async ({
  page,
  request,
}) => {
  const { email, client, workspace_id } = await newOwner(request, 'Kiln & Co')
  await signIn(page, email, '/brand/insights')
  await expect(page.getByText('Nothing to count yet')).toBeVisible()

  const template = {
    id: crypto.randomUUID(),
    workspace_id,
    scope: 'tenant',
    project_type: 'design',
    name: 'Fair, poster',
  }
  await client
    .from('design_templates')
    .insert({ ...template, status: 'published' })
    .throwOnError()
  // source_template_id ties the project to the template, which is what makes it count as work
  // saved.
  const project = { workspace_id, name: 'Spring fair', source_template_id: template.id }
  await client.from('workspace_design_projects').insert(project).throwOnError()
  await page.reload()
  await expect(
    page.getByRole('heading', { name: /^What you made here in the last 30 days is worth about .*150$/ }),
  ).toBeVisible()

  await page.getByRole('button', { name: 'What things cost' }).click()
  await page.getByRole('spinbutton', { name: 'A project from scratch' }).fill('400')
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByText('ROI configuration saved')).toBeVisible()
  // One project is counted, so the cost of 400 entered above is the whole amount: 1 × 400.
  await expect(page.getByRole('heading', { name: /is worth about .*400$/ })).toBeVisible()

  await page.getByRole('tab', { name: /^Templates/ }).click()
  await page.getByRole('button', { name: '1 person' }).click()
  await expect(page.getByRole('dialog').getByText('Began a project')).toBeVisible()
  await page.keyboard.press('Escape')
  for (const [entry, name] of [
    ['Download CSV', /^studio-insights-.*\.csv$/],
    ['Smart Report (PDF)', /^insights-.*\.pdf$/],
  ] as const) {
    // The wait begins before the click, as a download that starts quickly would otherwise be
    // missed.
    const download = page.waitForEvent('download')
    await page.getByRole('button', { name: 'Export' }).click()
    await page.getByRole('menuitem', { name: entry }).click()
    expect((await download).suggestedFilename()).toMatch(name)
    // The menu has to be gone before the next round presses Export, or that press could meet the
    // menu still closing.
    await page.getByRole('menu').waitFor({ state: 'hidden' })
  }
})
