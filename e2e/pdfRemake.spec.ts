import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a PDF gets another look and keeps its words, and stays in the browser in privacy mode', async ({ page }) => {
  let asked = 0
  await page.route('**/functions/v1/ai-proxy', (route) => {
    const { _action } = route.request().postDataJSON()
    if (_action === 'status') return route.fulfill({ json: { is_connected: true } })
    asked += 1
    const edits = [
      { elementId: 'e1', property: 'fill', value: '#1f3f6e' },
      { elementId: 'e1', property: 'text', value: 'Other words' },
    ]
    const content = JSON.stringify({ edits, pageBackground: { color: '#fdf8ef' } })
    return route.fulfill({ json: { id: 'chat', choices: [{ message: { content } }] } })
  })
  await signIn(page, 'aiko', '/create')
  await page.getByRole('link', { name: 'AI PDF Remake' }).click()
  await page.getByLabel('Your PDF').setInputFiles('e2e/priceList.pdf')
  const headlines = page.getByText('Price list', { exact: true })
  await expect(headlines).toHaveCount(1)

  await page.getByRole('button', { name: 'Modern' }).click()
  const privacy = page.getByRole('switch', { name: 'Privacy mode' })
  const remake = page.getByRole('button', { name: 'Remake', exact: true })
  await privacy.click()
  await expect(page.getByText('Your document will not be sent for processing')).toBeVisible()
  await expect(remake).toBeDisabled()
  expect(asked).toBe(0)

  await privacy.click()
  await remake.click()
  await expect(headlines).toHaveCount(2)
  await expect(headlines.last()).toHaveCSS('color', 'rgb(31, 63, 110)')
  const saved = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Download remade PDF' }).click()
  expect((await saved).suggestedFilename()).toBe('priceList.pdf')
  await page.getByRole('button', { name: 'Open as a design' }).click()
  await expect(page.getByRole('application').getByText('Price list', { exact: true })).toBeVisible()
})
