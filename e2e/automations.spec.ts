/*
 * Builds an automation from a sentence and lets a real change of a deal set it off, then has two
 * people save the same automation. Each test gets an owner and workspace of its own. The owner's
 * client stands in for whatever happens outside the open page: the deal being won, or a colleague
 * saving.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('an automation is drafted from a sentence, saved, and makes its task when a deal is won', async ({ page }) => {
  const { email, client, workspace_id } = await newOwner(page.request, 'Automatic kiln')
  const deal = { id: crypto.randomUUID(), workspace_id, name: 'Fjord Hotel, 40 rooms', stage: 'proposal' }
  // The deal exists in an earlier stage first, so that the later update is a real change to won.
  await client.from('hub_deals').insert(deal).throwOnError()
  await signIn(page, email, '/essentials/flow/automations')

  const wish = page.getByRole('textbox', { name: 'Say what should happen by itself' })
  await wish.fill('Paint the kiln blue')
  await wish.press('Enter')
  await expect(page.getByText('Couldn’t map that to a workflow')).toBeVisible()
  // A sentence that could not be understood stays in the field, so it can be reworded.
  await expect(wish).toHaveValue('Paint the kiln blue')
  await wish.fill('create a task when a deal is won')
  await wish.press('Enter')
  await expect(page.getByText('Stage equals Won')).toBeVisible()

  await page.getByRole('button', { name: /^Create a task/ }).click()
  const title = page.getByRole('textbox', { name: 'Title' })
  // The misspelt variable has to be reported while editing, before the automation is saved.
  await title.fill('Pack for {{deal.nmae}}')
  await expect(page.getByText('is not a known variable for this trigger.')).toBeVisible()
  // The fixed words end with a space, and the menu adds the deal's name after them. For this deal
  // the title becomes “Pack for Fjord Hotel, 40 rooms”.
  await title.fill('Pack for ')
  await page.getByRole('button', { name: 'Insert a value into “Title”' }).click()
  await page.getByRole('menuitem', { name: /^Name/ }).click()
  await page.getByRole('button', { name: 'Save changes' }).click()
  const isOn = page.getByRole('switch', { name: 'Off' })
  await isOn.click()
  await expect(page.getByText('It runs by itself')).toBeVisible()

  // The deal is won after the automation is saved and switched on, and the change goes straight to
  // the database. The run must therefore start without any help from the page.
  await client.from('hub_deals').update({ stage: 'won' }).eq('id', deal.id).throwOnError()
  await page.getByRole('tab', { name: 'Runs' }).click()
  await page.getByRole('button', { name: /Completed/ }).click()
  await page.getByRole('listitem').filter({ hasText: 'Create a task' }).getByRole('link', { name: 'Open' }).click()
  await expect(page.getByText('Pack for Fjord Hotel, 40 rooms').first()).toBeVisible()
})

test('whoever changes an automation is asked before leaving, and told what a colleague has saved meanwhile', async ({
  page,
}) => {
  const { email, client, workspace_id } = await newOwner(page.request, 'Busy kiln')
  const id = crypto.randomUUID()
  // The least an automation needs here: a trigger and one action. They are inserted directly, as
  // this test is about saving and not about building.
  const steps = [
    { id: 't', step_type: 'trigger', action_type: 'tasks.task.created', config: {} },
    { id: 'a', step_type: 'action', action_type: 'comment_on_task', config: { comment: 'Seen' } },
  ]
  await client.from('flow_automations').insert({ id, workspace_id, name: 'Greet tasks', steps }).throwOnError()
  await signIn(page, email, `/essentials/flow/automations/${id}`)
  const name = page.getByRole('textbox', { name: 'Name' })
  await name.fill('Greet new tasks')
  await page.getByRole('link', { name: 'Projects', exact: true }).click()
  // Cancel stays on the page and keeps the unsaved name, which the next steps rely on.
  await page.getByRole('alertdialog', { name: 'Leave without saving?' }).getByRole('button', { name: 'Cancel' }).click()

  // Changes the stored automation behind the open page, so that the save that follows meets a
  // newer version.
  await client.from('flow_automations').update({ name: 'Welcome tasks' }).eq('id', id).throwOnError()
  await page.getByRole('button', { name: 'Save changes' }).click()
  const question = page.getByRole('alertdialog', { name: 'A colleague has saved this automation in the meantime' })
  await question.getByRole('button', { name: 'Cancel' }).click()
  // Discarding drops the own name and shows what the colleague has saved, not the name the page
  // was opened with.
  await page.getByRole('button', { name: 'Discard' }).click()
  await expect(name).toHaveValue('Welcome tasks')

  await name.fill('Greet new tasks')
  // The same collision again, this time decided the other way: the own version replaces the
  // colleague's.
  await client.from('flow_automations').update({ name: 'Say hello' }).eq('id', id).throwOnError()
  await page.getByRole('button', { name: 'Save changes' }).click()
  await question.getByRole('button', { name: 'Save mine' }).click()
  // Waits until the save is through. Reading the row any earlier could still find the colleague's
  // name.
  await expect(page.getByText('Unsaved changes')).toBeHidden()
  const { data } = await client.from('flow_automations').select('name').eq('id', id).single().throwOnError()
  expect(data.name).toBe('Greet new tasks')
})
