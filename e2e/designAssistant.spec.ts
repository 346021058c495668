import { expect, type Page, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

const poster = {
  pageBackground: { color: '#EBDCC6' },
  creations: [{ type: 'text', text: 'New glazes!', x: 80, y: 90, width: 800, fontSize: 96, fill: '#B9563A' }],
}
const larger = {
  message: 'The headline is now 120 instead of 96.',
  edits: [{ elementId: 'e1', property: 'fontSize', value: 120 }],
}

/** Answers as an AI provider does. */
const standIn = (page: Page) =>
  page.route('**/functions/v1/ai-proxy', (route) => {
    const { _action, messages = [] } = route.request().postDataJSON()
    if (_action === 'status') return route.fulfill({ json: { is_connected: true } })
    const asked = JSON.stringify(messages.at(-1))
    if (asked.includes('Too much')) return route.fulfill({ status: 500, json: { error: { message: 'Overloaded' } } })
    const isNumbered = JSON.stringify(messages[0]).includes('numbered texts')
    const answer = isNumbered ? { 1: 'Neue Glasuren' } : asked.includes('larger') ? larger : poster
    const choices = [{ message: { content: JSON.stringify(answer) } }]
    return route.fulfill({ json: { id: 'chat', choices } })
  })

test('a page comes as it was asked for, changes by saying so, and speaks another language', async ({ page }) => {
  await standIn(page)
  await signIn(page, 'aiko', await newDesign([]))
  const stage = page.getByRole('application')
  await page.getByRole('button', { name: 'AI', exact: true }).click()
  const chat = page.getByRole('complementary', { name: 'AI' })
  const ask = async (request: string) => {
    await chat.getByRole('textbox').fill(request)
    await page.keyboard.press('Enter')
  }
  await ask(`Certificate for the spring fair with the headline 'New glazes'`)
  await expect(chat.getByText(/^Page 1 is ready/)).toBeVisible()
  const headline = stage.getByText('New glazes', { exact: true })
  await expect(headline).toBeVisible()
  await chat.getByRole('button', { name: 'Undo' }).click()
  await expect(headline).toHaveCount(0)
  await page.getByRole('button', { name: /^Redo/ }).click()

  await headline.click()
  await ask('A little larger')
  await expect(chat.getByText(larger.message)).toBeVisible()
  await expect(headline).toHaveCSS('font-size', '120px')
  await ask('Too much')
  await expect(chat.getByText(/did not answer: Overloaded/)).toBeVisible()
  await expect(chat.getByRole('button', { name: 'Try again' })).toBeVisible()

  await page.getByRole('button', { name: 'Translate', exact: true }).click()
  const panel = page.getByRole('complementary', { name: 'Translate' })
  await panel.getByRole('button', { name: /^To:/ }).click()
  await page.getByRole('button', { name: /German/ }).click()
  await panel.getByRole('button', { name: 'Translate', exact: true }).click()
  await expect(stage.getByText('Neue Glasuren')).toBeVisible()
})
