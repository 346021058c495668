/*
 * Manages templates in workspaces that each test makes for itself, beginning with rows written to
 * the database. The first test builds a category and a collection through the page, fills the
 * collection by dragging and by a dialog, lets one move fail in between, and ends by filtering as
 * a visitor. The second downloads the words of a template as JSON, adds translations in memory,
 * uploads the result and begins a design in the new language.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('templates are sorted into collections, and are back in their place when a move fails', async ({ page: tab }) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of shelves')
  const common = { workspace_id, scope: 'tenant', project_type: 'design', status: 'published', width: 100, height: 60 }
  // The index from map is the sort_order: Box is 0, Bottle 1 and Gift 2.
  const rows = ['Box', 'Bottle', 'Gift'].map((name, sort_order) => ({ ...common, name: `${name} label`, sort_order }))
  await client.from('design_templates').insert(rows).throwOnError()
  await signIn(tab, email, '/create/templates')
  await tab.getByRole('button', { name: 'Manage', exact: true }).click()

  await tab.getByRole('button', { name: 'New category' }).click()
  await tab.getByRole('textbox', { name: 'Name' }).fill('Print')
  await tab.getByRole('button', { name: 'Create category' }).click()
  await expect(tab.getByRole('heading', { name: 'Print' })).toBeVisible()
  await tab.getByRole('button', { name: 'New collection' }).click()
  await tab.getByRole('textbox', { name: 'Name' }).fill('Labels')
  await tab.getByRole('button', { name: 'Add filter' }).click()
  await tab.getByRole('textbox', { name: 'Filter' }).fill('Season')
  // Both values are given in one text, parted by commas. Autumn is the one that is set as a tag
  // and filtered by further down.
  await tab.getByRole('textbox', { name: 'Add values' }).fill('Spring, Autumn,')
  await tab.getByRole('button', { name: 'Create collection' }).click()
  // The address is made of the two names in lower case, Print and Labels.
  await expect(tab).toHaveURL(/\/manage\/print\/labels$/)

  const place = (name: string | RegExp) => tab.getByRole('treeitem', { name })
  const templates = tab.getByRole('list', { name: 'Templates' })
  await place('In no collection').click()
  // The pattern fits the entry whatever count follows its name; 'Labels 1' below is the same entry
  // after the drop.
  await templates.getByRole('button', { name: 'Box label' }).dragTo(place(/^Labels/))
  await expect(templates.getByRole('button')).toHaveCount(2)
  await expect(place('Labels 1')).toBeVisible()

  // The connection is lost with the next move.
  const isMove = (address: URL) => address.pathname.endsWith('/rpc/arrange_templates')
  // Set up after the drag, which therefore went through. abort() ends the request without an
  // answer from the server.
  await tab.route(isMove, (route) => route.abort())
  // Runs once with the route cut and once without, through the same steps. click() toggles a
  // checkbox, so each run has to begin with both boxes unticked; force skips Playwright's checks
  // of whether the box can be clicked.
  const move = async () => {
    for (const name of ['Bottle', 'Gift'])
      await templates.getByRole('checkbox', { name: `Choose ${name} label` }).click({ force: true })
    await tab.getByRole('button', { name: 'Move to…' }).click()
    const steps = tab.getByRole('dialog', { name: 'Move templates' })
    await steps.getByRole('button', { name: 'Print' }).click()
    await steps.getByRole('button', { name: 'Labels' }).click()
    await steps.getByRole('button', { name: 'Move', exact: true }).click()
  }
  await move()
  await expect(tab.getByText('are back in their place')).toBeVisible()
  // Bottle and Gift are listed outside the collection again, while Box stays where the first move
  // put it.
  await expect(templates.getByRole('button')).toHaveCount(2)
  await tab.getByRole('button', { name: 'Close', exact: true }).click()
  // unroute finds the handler by the same matcher that route was given, which is why isMove is a
  // constant and not written out twice.
  await tab.unroute(isMove)
  await move()
  await tab.getByRole('button', { name: 'Open', exact: true }).click()
  await expect(tab).toHaveURL(/\/manage\/print\/labels$/)
  // One template came by dragging and two by the dialog.
  await expect(templates.getByRole('button')).toHaveCount(3)

  await templates.getByRole('checkbox', { name: 'Choose Gift label' }).click({ force: true })
  await tab.getByRole('button', { name: 'Tag', exact: true }).click()
  await tab.getByRole('dialog').getByRole('button', { name: 'Autumn' }).click()
  await tab.getByRole('button', { name: 'Set tags' }).click()
  await expect(tab.getByRole('dialog')).toBeHidden()

  // Visitors of the collection find the same filter.
  await tab.goto('/create/templates/print/labels')
  await expect(templates.getByRole('button')).toHaveCount(3)
  await tab.getByRole('button', { name: 'Season' }).click()
  await tab.getByRole('menuitemcheckbox', { name: 'Autumn' }).click()
  // An array with one pattern also demands that exactly one button is left.
  await expect(templates.getByRole('button')).toHaveText([/Gift label/])
})

test('a template leaves for a translator, and a design begins in the language that comes back', async ({
  page: tab,
}) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of words')
  const text = { type: 'text', x: 40, width: 400, height: 50, fontSize: 30, fill: '#33483f' }
  const elements = [
    { ...text, id: 'title', y: 40, text: 'Tonight' },
    { ...text, id: 'hours', y: 120, text: 'Open every evening', richText: '<div>Open <b>every evening</b></div>' },
  ]
  const pages = [{ id: 'p1', name: 'Menu', width: 600, height: 400, elements }]
  const row = { workspace_id, scope: 'tenant', project_type: 'design', status: 'published', name: 'Menu card', pages }
  await client.from('design_templates').insert(row).throwOnError()
  await signIn(tab, email, '/create/templates/manage?unsorted')
  await tab.getByRole('button', { name: 'Menu card' }).click()
  await tab.getByRole('button', { name: 'Translate' }).click()
  // The wait begins before the choice that starts the download, or the event could pass unnoticed.
  // It is awaited further down.
  const leaving = tab.waitForEvent('download')
  await tab.getByRole('combobox', { name: 'Export for another language' }).fill('norw')
  await tab.getByRole('option', { name: 'Norwegian' }).click()
  const sent = await (await leaving).createReadStream()
  // The chunks are joined before they are decoded, so a character of several bytes that falls
  // across two chunks stays whole.
  const content = JSON.parse(Buffer.concat(await sent.toArray()).toString())
  // The keys have to equal the original segments to the character, including the space at the end
  // of 'Open '. A segment without a match gets an empty translation.
  const words: Record<string, string> = { Tonight: 'I kveld', 'Open ': 'Åpent', 'every evening': 'hver kveld' }
  for (const { segments } of content.nodes)
    for (const segment of segments) segment.translation = words[segment.originalText] ?? ''
  // The second file breaks off after the bracket and cannot be parsed. It is uploaded together
  // with the good one, whose translation must still arrive.
  const files = { 'norsk.json': JSON.stringify(content), 'broken.json': '{"nodes": [' }
  await tab.locator('input[type=file][accept*=json]').setInputFiles(
    Object.entries(files).map(([name, words]) => ({
      name,
      mimeType: 'application/json',
      buffer: Buffer.from(words),
    })),
  )
  await expect(tab.getByRole('list', { name: 'Imported files' })).toContainText('broken.jsonInvalid JSON')

  await tab.goto('/create/templates?category=own')
  await tab.getByRole('button', { name: 'Menu card' }).click()
  await tab.getByRole('combobox', { name: 'Language' }).click()
  await tab.getByRole('option', { name: 'Norsk' }).click()
  await tab.getByRole('button', { name: 'Use template' }).click()
  const element = (id: string) => tab.locator(`[role="application"] [data-element-id="${id}"]`)
  await expect(element('title')).toHaveText('I kveld')
  // The words are looked for inside the bold element, so the formatting has to survive the
  // translation as well.
  await expect(element('hours').locator('b')).toHaveText('hver kveld')
})
