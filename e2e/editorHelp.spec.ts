/*
 * Follows a new owner through the help of the design editor: the choice between few and all tools,
 * a question in plain words, the tour, and a message to support with a screenshot. The design is
 * stored through the API first, so the editor opens on known content. The stages share one page,
 * and the change from Quick to Studio made halfway stays in force for the rest.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('somebody new works with few tools, asks how something is done, and looks around', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Kiln of questions')
  // Choosing the id here means the editor's address is known without reading it from the answer to
  // the call.
  const id = crypto.randomUUID()
  const words = { id: 'words', type: 'text', text: 'Open kiln', x: 40, y: 40, width: 300, height: 60, fontSize: 40 }
  const pages = [{ id: 'p1', name: 'Sign', width: 400, height: 300, elements: [words] }]
  await client.functions.invoke('projects-api', { body: { id, workspace_id, name: 'Sign', pages } })
  await signIn(page, email)
  // Must run after signing in, because localStorage belongs to the site of the loaded page, and
  // before the editor opens, which asks its question only while this mark is absent.
  await page.evaluate(() => localStorage.removeItem('zorvex:experience-chosen'))
  await page.goto(`/create/editor?design=${id}`)

  const panels = page.getByRole('navigation', { name: 'Panels' })
  const question = page.getByRole('region', { name: 'How do you want to work?' })
  await question.getByRole('button', { name: /^Quick/ }).click()
  await expect(question).toBeHidden()
  await expect(panels.getByRole('button', { name: 'Elements' })).toBeVisible()
  // Layers is the telltale for the set of tools: hidden under Quick, and visible once "Show all
  // tools (Studio)" has been chosen.
  await expect(panels.getByRole('button', { name: 'Layers' })).toBeHidden()

  await page.keyboard.press('?')
  const help = page.getByRole('dialog', { name: 'Help' })
  // The question says "bend" while the tool is called Curve, so a match on the tool's name alone
  // would not find it.
  await help.getByPlaceholder('Ask how to do something').fill('how do I bend text')
  await page.keyboard.press('Enter')
  await help.getByRole('button', { name: 'Open “Curve”' }).click()
  await expect(page.getByRole('combobox', { name: 'Curve' })).toBeFocused()
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Help', exact: true }).click()
  await help.getByRole('button', { name: 'Show all tools (Studio)' }).click()
  await expect(panels.getByRole('button', { name: 'Layers' })).toBeVisible()

  const lookAround = async () => {
    await page.getByRole('button', { name: 'Help', exact: true }).click()
    await help.getByRole('button', { name: 'Look around the editor' }).click()
  }
  await lookAround()
  await expect(page.getByRole('dialog', { name: 'What you can add' })).toBeVisible()
  await page.keyboard.press('Enter')
  const second = page.getByRole('dialog', { name: 'Tools to draw and write' })
  await expect(second).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(second).toBeHidden()
  // Escape left the tour at its second step, and starting it again has to resume there and not at
  // the first.
  await lookAround()
  await expect(second).toBeVisible()
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Help', exact: true }).click()
  await help.getByRole('button', { name: 'Feedback & Support' }).click()
  const picture = page.getByRole('img', { name: 'Screenshot that is sent with your message' })
  await expect(picture).toBeVisible()
  await page.getByRole('button', { name: 'Leave the screenshot out' }).click()
  await expect(picture).toBeHidden()
})
