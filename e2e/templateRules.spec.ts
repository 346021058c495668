/*
 * Checks what the rules of a template do in the editor, for the author who sets them and for a
 * guest and an owner who write in one design, and then how a design takes over pages and links a
 * code to a field. Templates are inserted into the database, while designs are made by calling the
 * projects-api function. The ids are chosen here, so that the editor can be opened by address and
 * elements can be found on the stage. text() supplies the text elements for all three tests.
 */
import { expect, type Page, test } from '@playwright/test'
import { newOwner, newPerson } from './people'
import { signIn } from './signIn'

/**
 * Callers vary the id, the words and the height on the page. With a height of 50, texts at y 40
 * and 200 cover 40 to 90 and 200 to 250 and do not overlap.
 */
const text = (id: string, words: string, y: number) => {
  return { id, type: 'text', text: words, x: 40, y, width: 400, height: 50, fontSize: 40, fill: '#33483f' }
}

test('an author decides what others may change, meets it like them, and takes it back', async ({ page: tab }) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of rules')
  const id = crypto.randomUUID()
  // The band covers y 300 to 360, below both texts, so a click on a text does not land on it.
  const pages = [
    {
      id: 'p1',
      name: 'Front',
      width: 600,
      height: 400,
      elements: [
        { id: 'band', type: 'rect', x: 0, y: 300, width: 600, height: 60, fill: '#33483f' },
        text('name', 'Ida', 40),
        text('line', 'Open', 200),
      ],
    },
  ]
  const size = { width: 600, height: 400, unit: 'px' }
  const template = {
    id,
    workspace_id,
    scope: 'tenant',
    status: 'published',
    project_type: 'design',
    name: 'Badge',
    pages,
    ...size,
  }
  await client.from('design_templates').insert(template).throwOnError()
  await signIn(tab, email, `/create/editor?template=${id}`)
  const element = (name: string) => tab.locator(`[role="application"] [data-element-id="${name}"]`)

  await element('name').click()
  await tab.getByRole('tab', { name: 'Rules' }).click()
  await tab.getByRole('switch', { name: 'Place' }).uncheck()
  await tab.getByRole('button', { name: 'Content', exact: true }).click()
  await tab.getByRole('combobox', { name: 'What can be written' }).click()
  await tab.getByRole('option', { name: 'A number of characters' }).click()
  await tab.getByLabel('At most').fill('4')
  // Leaves the field, which fill() does not do by itself.
  await tab.getByLabel('At most').press('Tab')

  const viewAs = tab.getByRole('radiogroup', { name: 'View as:' })
  // From here the author meets the element as others would: the tab with the rules is gone and the
  // limit applies to what is typed.
  await viewAs.getByRole('radio', { name: 'Restricted' }).click()
  await expect(tab.getByRole('tab', { name: 'Rules' })).toBeHidden()
  await element('name').dblclick()
  await tab.keyboard.press('ControlOrMeta+a')
  await tab.keyboard.type('Ingrid')
  // 'Ingrid' has 6 characters where 4 are allowed, and the message names both numbers.
  await expect(tab.getByText('At most 4 characters; there are 6')).toBeVisible()
  await tab.keyboard.press('Escape')

  await viewAs.getByRole('radio', { name: 'Template' }).click()
  // What was typed in the restricted view has not reached the template.
  await expect(element('name')).toHaveText('Ida')
  await tab.getByRole('button', { name: 'Profiles' }).click()
  await tab.getByRole('menuitem', { name: 'Save as profile…' }).click()
  await tab.getByRole('textbox', { name: 'Name' }).fill('Names')
  await tab.getByRole('button', { name: 'Save profile' }).click()
  await expect(tab.getByText('Profile saved')).toBeVisible()
  // Saving the rules as a profile leaves them in force on the element they were taken from.
  await expect(tab.getByRole('switch', { name: 'Place' })).not.toBeChecked()
  await tab.getByRole('button', { name: 'View Only' }).click()
  await expect(tab.getByRole('switch', { name: 'Rotation' })).not.toBeChecked()
  await tab.keyboard.press('ControlOrMeta+z')
  // One undo takes back what the profile set. Rotation was not touched by hand before, so its
  // switch shows the effect of the profile alone.
  await expect(tab.getByRole('switch', { name: 'Rotation' })).toBeChecked()

  // A shape has no font, but the texts that are chosen with it do.
  await tab.keyboard.press('ControlOrMeta+a')
  await tab.getByRole('button', { name: 'View Only' }).click()
  await tab.keyboard.press('Escape')
  // This text is chosen alone and had no rules set on it by itself, so a Font switch that is off
  // must come from the profile given to all three elements together.
  await element('line').click()
  await expect(tab.getByRole('switch', { name: 'Font' })).not.toBeChecked()
})

test('a guest and a colleague write together as the template allows, also when it becomes another one', async ({
  page: tab,
  browser,
}) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of guests')
  const guest = await newPerson(tab.request, 'Ingrid Moe')
  const id = crypto.randomUUID()
  const elements = [text('name', 'Ida & Åse', 40), text('line', 'Open <daily>', 200)]
  // The rules hold for 'line' alone. 'name' has no entry, and it is the element that both people
  // write in.
  const designMetadata = { element_permissions: { line: { text_editContent: 'deny', text_move: 'deny' } } }
  const pages = [{ id: 'p1', name: 'Front', width: 600, height: 400, elements }]
  const body = { id, workspace_id, name: 'Card', book_type: 'restricted_design', designMetadata, pages }
  await client.functions.invoke('projects-api', { body })
  const grant = { design_id: id, email: guest.email, role: 'editor', notify: false }
  // The grant refers to the design by its id, so it comes after the call that makes the design.
  await client.functions.invoke('grant-design-access', { body: grant })
  const sign = { workspace_id, scope: 'tenant', status: 'published', project_type: 'design', name: 'Sign' }
  const seal = { id: 'seal', type: 'rectangle', x: 450, y: 250, width: 100, height: 100, fill: '#b9563a' }
  const front = [{ id: 's1', name: 'Front', width: 600, height: 400, elements: [text('closed', 'Closed', 40), seal] }]
  // A template row carries its rules in project_data, whereas the design above is sent with them
  // as designMetadata.
  const rules = { element_permissions: { closed: { text_move: 'deny' } } }
  await client
    .from('design_templates')
    .insert({ ...sign, width: 600, height: 400, unit: 'px', pages: front, project_data: rules })
    .throwOnError()
  const context = await browser.newContext({ baseURL: test.info().project.use.baseURL })
  const other = await context.newPage()
  // The guest comes first, and begins what is written together.
  await signIn(other, guest.email, `/create/editor?design=${id}`)
  const name = (page: Page) => page.locator('[role="application"] [data-element-id="name"]')
  // A double click opens the text for writing, selecting everything lets the new words replace the
  // old, and Escape ends the writing. Words that the rules allow are kept on Escape, as the other
  // page shows.
  const write = async (page: Page, words: string) => {
    await name(page).dblclick()
    await page.keyboard.press('ControlOrMeta+a')
    await page.keyboard.type(words)
    await page.keyboard.press('Escape')
  }
  await write(other, 'Ingrid')
  await signIn(tab, email, `/create/editor?design=${id}`)
  // The owner opened the design after the guest had written, so this shows that a late arrival
  // gets the words already there. The next steps go both ways while both pages are open.
  await expect(name(tab)).toHaveText('Ingrid')
  // The & would turn up as an entity if the text were escaped once too often on its way to the
  // other page.
  await write(other, 'Ingrid & Bo')
  await expect(name(tab)).toHaveText('Ingrid & Bo')
  await write(tab, 'Ingrid')
  await expect(name(other)).toHaveText('Ingrid')

  await tab.getByRole('button', { name: 'Card', exact: true }).click()
  await tab.getByRole('menuitem', { name: 'Change template' }).click()
  await tab.getByRole('dialog').getByRole('button', { name: 'Sign' }).click()
  await tab.getByRole('button', { name: 'Use template' }).click()
  // 'seal' exists in the new template alone, so seeing it on the guest's page means that the
  // owner's change of template has arrived there.
  await expect(other.locator('[role="application"] [data-element-id="seal"]')).toBeVisible()
  // Gives the guest a change of their own in the new template before saving.
  await other.getByRole('button', { name: 'Circle', exact: true }).click()
  await other.keyboard.press('ControlOrMeta+s')
  // exact matters, because getByText would otherwise accept any text that contains the word, in
  // capitals or not.
  for (const page of [tab, other]) await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await context.close()
})

test('a design takes the pages of a template, and a code that stands for a field', async ({ page: tab }) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of fields')
  const size = { width: 600, height: 400, unit: 'px' }
  // Each page and the text on it share one name as id, words and page name.
  const pages = ['Front', 'Back'].map((name) => ({ id: name, name, ...size, elements: [text(name, name, 40)] }))
  const sign = { workspace_id, scope: 'tenant', status: 'published', project_type: 'design', name: 'Sign', pages }
  await client
    .from('design_templates')
    .insert({ ...sign, ...size })
    .throwOnError()
  const id = crypto.randomUUID()
  const own = [{ id: 'p1', name: 'Own', ...size, elements: [text('name', 'Ida', 40)] }]
  await client.functions.invoke('projects-api', { body: { id, workspace_id, name: 'Card', pages: own } })
  await signIn(tab, email, `/create/editor?design=${id}`)

  await tab.getByRole('button', { name: 'Page 1 of 1' }).click()
  await tab.getByRole('button', { name: 'Add from template' }).click()
  await tab.getByRole('dialog').getByRole('button', { name: /Sign/ }).click()
  await tab.getByRole('button', { name: 'Add pages' }).click()
  // One page of its own and two from the template make three, and the editor stands at the first
  // of those added.
  await expect(tab.getByRole('button', { name: 'Page 2 of 3' })).toBeVisible()
  // A single undo removes both added pages.
  await tab.keyboard.press('ControlOrMeta+z')
  await expect(tab.getByRole('button', { name: 'Page 1 of 1' })).toBeVisible()

  await tab.getByRole('button', { name: 'QR code' }).click()
  await tab.getByRole('textbox', { name: 'Address or text' }).fill('https://halden.example/open')
  await tab.getByRole('button', { name: 'Link to a field' }).click()
  await tab.getByRole('textbox', { name: 'Name of a new field' }).fill('Opening date')
  await tab.keyboard.press('Enter')
  // The text may stand in more than one place, and a Playwright assertion fails when its locator
  // finds several elements; first() settles on one.
  await expect(tab.getByText('Linked to "Opening date"').first()).toBeVisible()
})
