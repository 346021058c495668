import { expect, test, type Page } from '@playwright/test'
import { connectGoogle } from './connectGoogle'
import { newTeam } from './people'
import { signIn } from './signIn'

async function addTexts(page: Page, button: string, kind: string, texts: string[]) {
  for (const text of texts) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    await page.getByRole('button', { name: button }).click()
    // oxlint-disable-next-line no-await-in-loop
    await page
      .getByRole('textbox', { name: new RegExp(`^${kind}, `) })
      .last()
      .fill(text)
  }
}

test('a program is proposed from a website, planned, built paused, and costs money only once it is started', async ({
  page,
  request,
}) => {
  test.setTimeout(120_000)
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/marketing/ads/accounts')
  await connectGoogle(page)
  await page.getByRole('tab', { name: 'Campaigns' }).click()
  await page.getByRole('button', { name: 'New', exact: true }).first().click()
  await page.getByRole('menuitem', { name: 'Ad program for several networks' }).click()

  await page.getByRole('textbox', { name: 'Website' }).fill('https://halden.example')
  await page.getByRole('button', { name: 'Propose a program' }).click()
  await expect(page.getByRole('heading', { name: 'What must not be claimed' })).toBeVisible()
  await page.getByRole('button', { name: 'Continue' }).click()

  await page.getByRole('spinbutton', { name: 'Budget', exact: true }).fill('3000')
  await page.getByRole('spinbutton', { name: 'At most per day' }).fill('120')
  await expect(page.getByText('a day, for 30 days')).toBeVisible()
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('button', { name: 'Add keywords' }).click()
  await page.getByLabel('What people search for').fill('stoneware bowls')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Continue' }).click()
  await addTexts(page, 'Add a headline', 'Headlines', ['Set the table', 'Bowls by hand', 'Glazed in Oslo'])
  await addTexts(page, 'Add a description', 'Descriptions', ['Thrown by hand.', 'Sent within two days.'])
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('textbox', { name: /^Descriptions, / }).last()).toHaveValue('Sent within two days.')

  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('button', { name: 'Publish' }).click()
  const start = page.getByRole('button', { name: 'Start ads · €100 a day' })
  await expect(start).toBeVisible({ timeout: 60_000 })
  await expect(page.getByRole('listitem', { name: 'Google Ads' }).getByText('Paused')).toBeVisible()
  await start.click()
  await expect(page.getByText('The ads are running')).toBeVisible()
  await expect(page.getByRole('listitem', { name: 'Google Ads' }).getByText('Live')).toBeVisible()
})

test('who may only view reads how a program stands, and finds nothing that changes it', async ({ page }) => {
  await signIn(page, 'ida', '/marketing/ads/programs')
  await page.getByRole('link', { name: 'Autumn glazes' }).first().click()
  await expect(page.getByRole('listitem', { name: 'Google Ads' }).getByText('Live')).toBeVisible()
  await expect(page.getByRole('listitem', { name: 'Meta' }).getByText('Paused')).toBeVisible()
  const change = /^(New|Edit|Start|Pause|Publish|Try|Reset|More for)/
  await expect(page.getByRole('main').getByRole('button', { name: change })).toHaveCount(0)
})
