import { expect, test, type Page } from '@playwright/test'
import { newMachine, newVisitor } from '~/tools/testPeople'
import { newTeam } from './people'
import { signIn } from './signIn'

/** Signs in to Google Ads on the page of the accounts, and has both accounts there read. */
async function connectGoogle(page: Page) {
  const google = page.getByRole('region', { name: 'Google Ads' })
  await google.getByRole('button', { name: 'Connect' }).click()
  const [agreed] = await Promise.all([
    page.waitForEvent('popup'),
    google.getByRole('button', { name: 'Continue to Google Ads' }).click(),
  ])
  await agreed.getByLabel('Account').fill(`${crypto.randomUUID()}@outside.example`)
  await agreed.getByRole('button', { name: 'Allow' }).click()
  const norway = google.getByRole('listitem', { name: 'Kiln Norway' })
  await expect(norway.getByText('Never Synced')).toBeVisible()
  await google.getByRole('button', { name: 'Sync all' }).click()
  await expect(page.getByText('Synced 2/2 google accounts')).toBeVisible()
}

async function newCampaign(page: Page) {
  await page.getByRole('button', { name: 'New', exact: true }).first().click()
  await page.getByRole('menuitem', { name: 'Single campaign' }).click()
}

/** Opens the campaign that answers searches, in the account that counts in euros. */
async function openSearchCampaign(page: Page) {
  await page.getByRole('tab', { name: 'Campaigns' }).click()
  await page.getByRole('button', { name: /^Account:/ }).click()
  await page.getByRole('menuitemcheckbox', { name: /^Kiln at google/ }).click()
  await expect(page.getByRole('row', { name: /Autumn glazes, search/ })).toHaveCount(1)
  await page.getByRole('link', { name: 'Autumn glazes, search' }).first().click()
}

test('accounts are connected and read, a campaign is paused, its budget raised once, and everything stopped', async ({
  page,
  request,
  context,
}) => {
  test.setTimeout(120_000)
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/marketing/ads')
  await newCampaign(page)
  await page.getByRole('dialog').getByLabel('Name').fill('Mugs for autumn')
  await page.getByRole('button', { name: 'Create draft' }).click()
  await expect(page.getByText('Please connect your ad platform first')).toBeVisible()
  await page.goto('/marketing?tab=advertise&adtab=platforms')
  await connectGoogle(page)

  await page.getByRole('tab', { name: 'Campaigns' }).click()
  await newCampaign(page)
  const draft = page.getByRole('dialog')
  await expect(draft.getByLabel('Name')).toHaveValue('Mugs for autumn')
  await draft.getByRole('combobox', { name: 'Platform' }).click()
  await page.getByRole('option', { name: 'Google Ads' }).click()
  await draft.getByRole('button', { name: 'Create draft' }).click()
  await expect(page.getByRole('heading', { name: 'Mugs for autumn' })).toBeVisible()
  await expect(page.getByText('Not on the network')).toBeVisible()
  await page.getByRole('link', { name: 'Ads', exact: true }).last().click()
  await page.getByRole('button', { name: /^Account:/ }).click()
  await page.getByRole('menuitemcheckbox', { name: /^Kiln at google/ }).click()
  const glazes = page.getByRole('row', { name: /Autumn glazes, search/ })
  await expect(glazes).toHaveCount(1)
  await expect(glazes.getByText('Active')).toBeVisible()
  // After midnight here the network still has the day before.
  await expect(page.getByText(/^€5(40|22)$/).first()).toBeVisible()

  await glazes.getByRole('checkbox').click()
  await page.getByRole('button', { name: 'Budgets' }).click()
  await page.getByRole('dialog').getByLabel('By', { exact: true }).fill('50')
  await page.getByRole('dialog').getByRole('button', { name: 'Change budgets' }).click()
  await page.getByRole('button', { name: /^Review 1/ }).click()
  // A tab that hears nothing of what happens elsewhere.
  const other = await context.newPage()
  await other.routeWebSocket(/realtime/, () => {})
  await other.goto('/marketing/ads')
  await other.getByRole('button', { name: /^Review 1/ }).click()
  await expect(other.getByRole('dialog').getByText('€30.00')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Nothing waits for you')).toBeVisible()
  await other.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(other.getByText('Somebody has confirmed this change already')).toBeVisible()
  await expect(other.getByText('Nothing waits for you')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(glazes.getByText('€30', { exact: true })).toBeVisible()

  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Stop all ads' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Stop all ads' }).click()
  await expect(page.getByText('All ads are stopped: 2 campaigns were paused')).toBeVisible()
  await expect(glazes.getByText('Paused')).toBeVisible()
  await other.keyboard.press('Escape')
  await other.getByRole('link', { name: 'Autumn glazes, search' }).first().click()
  await other.getByRole('button', { name: 'Activate' }).click()
  await expect(other.getByText(/All ads are stopped. Until that is lifted/).first()).toBeVisible()
  await page.getByRole('button', { name: 'Lift the stop' }).click()
  await expect(page.getByText('Ads can start again')).toBeVisible()
})

test('a budget is raised by half after a question, and lowered without one', async ({ page, request }) => {
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/marketing/ads/accounts')
  await connectGoogle(page)
  await openSearchCampaign(page)
  await page.getByRole('tab', { name: 'Budget' }).click()
  const change = async (amount: string) => {
    await page.getByLabel('New budget').fill(amount)
    await page.getByRole('button', { name: 'Change budget' }).click()
  }
  for (const amount of ['abc', '0']) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    await change(amount)
    // oxlint-disable-next-line no-await-in-loop
    // The one before leaves by itself.
    await expect(page.getByText('Please enter a valid budget amount')).toHaveCount(1)
  }
  await change('30')
  const question = page.getByRole('alertdialog', { name: 'Raise the budget by 50%?' })
  await expect(question).toContainText('€30.00 a day in place of €20.00')
  await question.getByRole('button', { name: 'Raise budget' }).click()
  await expect(page.getByText('€30.00', { exact: true }).first()).toBeVisible()
  await change('10')
  await expect(page.getByText('€10.00', { exact: true }).first()).toBeVisible()
})

test('who may only view reads figures, and finds nothing that changes them', async ({ page }) => {
  await signIn(page, 'ida', '/marketing/ads')
  const list = page.getByRole('main')
  await expect(list.getByRole('link', { name: 'Visit the studio' })).toBeVisible()
  await expect(list.getByRole('button', { name: /^New$|^Pause/ })).toHaveCount(0)
  await list.getByRole('link', { name: 'Visit the studio' }).click()
  await expect(page.getByRole('region', { name: 'Spend' })).toBeVisible()
  await expect(page.getByRole('button', { name: /^(Pause|Activate|Why|Whom)/ })).toHaveCount(0)
  await page.goto('/marketing/ads/recommendations')
  await expect(list.getByText('Show Another Picture')).toBeVisible()
  await expect(list.getByRole('button', { name: /Apply|Dismiss|Fetch/ })).toHaveCount(0)
  await page.goto('/marketing/ads/rules')
  await expect(list.getByText('Spend less where few click')).toBeVisible()
  await expect(list.getByRole('button', { name: /^(New|Use|Create|More for)/ })).toHaveCount(0)
  await expect(list.getByRole('switch')).toHaveCount(0)
  await page.goto('/marketing/ads/settings')
  await expect(list.getByText('Homes in Norway')).toBeVisible()
  await expect(list.getByRole('button', { name: /^(New|Edit|Delete)/ })).toHaveCount(0)
  await page.goto('/marketing/ads')
  await list.getByRole('link', { name: 'Autumn glazes, search' }).click()
  await page.getByRole('tab', { name: 'Keywords' }).click()
  await page.getByRole('radio', { name: 'Negative keywords' }).click()
  await expect(page.getByText('glazed windows')).toBeVisible()
  await expect(list.getByRole('button', { name: /^(Add|Remove)/ })).toHaveCount(0)
})

test('a search campaign gets keywords and negative keywords, and tells its search terms', async ({ page, request }) => {
  test.setTimeout(120_000)
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/marketing/ads/accounts')
  await connectGoogle(page)
  await openSearchCampaign(page)
  await page.getByRole('tab', { name: 'Keywords' }).click()
  const row = (name: string) => page.getByRole('row', { name: new RegExp(name) })
  await expect(row('handmade glaze')).toContainText('7/10')

  await page.getByRole('button', { name: 'Ideas' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('A few words about what you sell').fill('bowls')
  await dialog.getByRole('button', { name: 'Find ideas' }).click()
  await dialog.getByRole('checkbox', { name: 'bowls by hand' }).click()
  await dialog.getByRole('button', { name: 'Add 1…' }).click()
  await expect(dialog.getByLabel('Keywords')).toHaveValue('bowls by hand')
  await dialog.getByRole('button', { name: 'Add keywords' }).click()
  await expect(row('bowls by hand')).toContainText('€0.50')

  await row('handmade glaze').getByRole('button', { name: 'handmade glaze', exact: true }).click()
  await dialog.getByLabel('Bid').fill('1.10')
  await dialog.getByRole('button', { name: 'Change bid' }).click()
  await expect(row('handmade glaze')).toContainText('€1.10')
  await row('handmade glaze').getByRole('checkbox').click()
  const chosen = page.getByRole('toolbar', { name: 'Selection' })
  await chosen.getByRole('button', { name: 'Pause' }).click()
  await expect(row('handmade glaze')).toContainText('Paused')

  await page.getByRole('radio', { name: 'Negative keywords' }).click()
  await page.getByRole('button', { name: 'Add negative keywords' }).click()
  await dialog.getByLabel('Negative keywords').fill('cheap\nplastic')
  await dialog.getByRole('button', { name: 'Add negative keywords' }).click()
  await expect(page.getByText('Added 2 negative keywords')).toBeVisible()
  await page.getByRole('button', { name: 'Remove cheap' }).click()
  await expect(row('cheap')).toHaveCount(0)
  await expect(row('plastic')).toHaveCount(1)

  await page.getByRole('tab', { name: 'Search terms' }).click()
  await expect(row('glazed plates, blue')).toContainText('€5.00')
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Export' }).click(),
  ])
  expect(file.suggestedFilename()).toBe('search-terms-report.csv')
})

test('recommendations are fetched, applied, undone, dismissed and brought back', async ({ page, request }) => {
  test.setTimeout(120_000)
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/marketing/ads/accounts')
  await connectGoogle(page)
  await page.getByRole('tab', { name: 'Recommendations' }).click()
  await page.getByRole('button', { name: 'Fetch new' }).click()
  const budget = page.getByRole('listitem').filter({ hasText: '€20.00 → €26.00 a day' })
  await expect(budget).toContainText('+400 impressions')
  await budget.getByRole('button', { name: 'Apply' }).click()
  const question = page.getByRole('alertdialog', { name: 'Raise the budget by 30%?' })
  await question.getByRole('button', { name: 'Raise budget' }).click()
  await expect(page.getByText('Recommendation applied')).toBeVisible()
  await page.getByRole('radio', { name: 'Applied' }).click()
  await budget.getByRole('button', { name: 'Undo' }).click()
  await page.getByRole('radio', { name: 'Open' }).click()
  await budget.getByRole('button', { name: 'Dismiss' }).click()
  await page.getByRole('dialog').getByLabel('Reason').fill('Enough for now')
  await page.getByRole('dialog').getByRole('button', { name: 'Dismiss' }).click()
  await expect(budget).toHaveCount(0)
  await page.getByRole('radio', { name: 'Dismissed' }).click()
  await expect(budget).toContainText('Enough for now')
  await budget.getByRole('button', { name: 'Bring back' }).click()
  await expect(budget).toHaveCount(0)
  await page.getByRole('radio', { name: 'Open' }).click()
  for (const box of await page.getByRole('checkbox', { name: 'Keyword Opportunity' }).all()) await box.check()
  await page.getByRole('toolbar', { name: 'Selection' }).getByRole('button', { name: 'Apply' }).click()
  await expect(page.getByText('Applied 2 recommendations')).toBeVisible()
})

test('a rule is tried out, then pauses a campaign, and asks before it raises a budget', async ({ page, request }) => {
  test.setTimeout(150_000)
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/marketing/ads/accounts')
  await connectGoogle(page)
  const readAgain = async () => {
    await page.getByRole('tab', { name: 'Accounts' }).click()
    await page.getByRole('region', { name: 'Google Ads' }).getByRole('button', { name: 'Sync all' }).click()
    await expect(page.getByText('Synced 2/2 google accounts')).toBeVisible()
    await page.getByRole('tab', { name: 'Rules' }).click()
  }
  await page.getByRole('tab', { name: 'Rules' }).click()
  await page.getByRole('button', { name: 'New Rule' }).first().click()
  const dialog = page.getByRole('dialog')
  const choose = async (field: string, option: string) => {
    await dialog.getByRole('combobox', { name: field }).click()
    await page.getByRole('option', { name: option, exact: true }).click()
  }
  await dialog.getByLabel('Name').fill('Enough spent')
  await choose('Account', 'Kiln at google')
  await choose('Figure', 'CTR above')
  await dialog.getByLabel('Threshold').fill('120')
  await choose('Action', 'Pause the campaign')
  await expect(dialog.getByText('Will stop ad spend for matching campaigns')).toBeVisible()
  await dialog.getByRole('checkbox', { name: 'Simulation' }).check()
  await dialog.getByRole('button', { name: 'Create rule' }).click()
  await expect(dialog.getByText('Must be at most 100')).toBeVisible()
  await choose('Figure', 'Spend above')
  await dialog.getByRole('button', { name: 'Create rule' }).click()
  const rule = page.getByRole('listitem', { name: 'Enough spent' })
  await expect(rule).toContainText('When the last 7 days brought spend above €120')
  await readAgain()
  await expect(rule.getByText('Only simulated')).toBeVisible()
  await rule.getByRole('button', { name: 'More for Enough spent' }).click()
  await page.getByRole('menuitem', { name: 'Let it act' }).click()
  await expect(rule.getByText('Simulation')).toHaveCount(0)
  await readAgain()
  await expect(rule.getByText('Done')).toBeVisible()
  await rule.getByRole('link', { name: 'Autumn glazes, search' }).first().click()
  await page.getByRole('button', { name: 'Activate' }).click()
  await expect(page.getByRole('button', { name: 'Pause' })).toBeVisible()

  await page.goto('/marketing/ads/rules')
  const template = page.getByRole('listitem', { name: 'Give more to what works' })
  await template.getByRole('button', { name: 'Create' }).click()
  await expect(page.getByText('Rule “Give more to what works” created')).toBeVisible()
  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  await dialog.getByRole('checkbox', { name: 'Ask first' }).check()
  await dialog.getByRole('button', { name: 'Save changes' }).click()
  await expect(dialog).toHaveCount(0)
  await readAgain()
  await page.getByRole('tab', { name: 'Campaigns' }).click()
  await page.getByRole('button', { name: /^Review/ }).click()
  await expect(dialog).toContainText('By the rule “Give more to what works”')
  await dialog.getByRole('button', { name: 'Confirm' }).first().click()
  await expect(page.getByText('Change made')).toBeVisible()
})

test('ads are written for a target set and seen as at each network, and Google rates a search ad', async ({
  page,
  request,
}) => {
  test.setTimeout(120_000)
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/marketing/ads/accounts')
  await connectGoogle(page)
  await page.getByRole('button', { name: 'Ad Settings' }).click()
  const dialog = page.getByRole('dialog')
  await page.getByRole('button', { name: 'New target set' }).click()
  await dialog.getByLabel('Name').fill('Potters')
  await dialog.getByRole('combobox', { name: 'Gender' }).click()
  await page.getByRole('option', { name: 'Women', exact: true }).click()
  await dialog.getByLabel('Interests at Google Ads').fill('pottery,')
  await dialog.getByRole('button', { name: 'Pottery (craft)', exact: true }).click()
  await dialog.getByRole('button', { name: 'Create target set' }).click()
  await expect(page.getByText(/Google Ads, Meta, LinkedIn, TikTok · Women/)).toBeVisible()
  await page.getByRole('button', { name: 'New conversion' }).click()
  await dialog.getByLabel('Name').fill('Order')
  await dialog.getByLabel('Value').fill('12.5')
  await dialog.getByRole('button', { name: 'Create conversion' }).click()
  await expect(page.getByText('Sent a form · €12.50')).toBeVisible()

  await page.goto('/marketing/ads?new')
  await dialog.getByLabel('Name').fill('Spring')
  await dialog.getByRole('combobox', { name: 'Platform' }).click()
  await page.getByRole('option', { name: 'Google Ads' }).click()
  await dialog.getByRole('combobox', { name: 'Use Target Set' }).click()
  await page.getByRole('option', { name: 'Potters' }).click()
  await dialog.getByLabel('Headline').fill('Mugs for spring')
  await dialog.getByLabel('Text', { exact: true }).fill('Thrown by hand')
  for (const network of ['Meta', 'LinkedIn', 'TikTok', 'Google Ads']) {
    await dialog.getByRole('radio', { name: network }).click()
    await expect(dialog.getByRole('listitem').getByText(/^Mugs for spring/)).toBeVisible()
  }
  await dialog.getByRole('button', { name: 'Create draft' }).click()
  await expect(page.getByText('Women · 18–65+ · Pottery (craft)')).toBeVisible()

  await page.goto('/marketing/ads?search=Autumn')
  await page.getByRole('link', { name: 'Autumn glazes, search' }).first().click()
  await page.getByRole('tab', { name: 'Ads' }).click()
  await page.getByRole('button', { name: 'New search ad' }).click()
  await dialog.getByLabel('Headlines').fill('Glazes\nBlue glazes\nGlazes by hand\nFrom Oslo\nFor your kiln')
  await dialog.getByLabel('Descriptions').fill('Mixed in our studio.')
  await dialog.getByLabel('Link').fill('halden.example')
  await dialog.getByRole('button', { name: 'Create ad' }).click()
  await expect(dialog.getByText('Write 2 to 4, one in each line')).toBeVisible()
  await dialog.getByLabel('Descriptions').fill('Mixed in our studio.\nFired at 1240 degrees.')
  await dialog.getByRole('button', { name: 'Create ad' }).click()
  await expect(page.getByText('GOOD')).toBeVisible()

  // Who runs the platform can take the AI away from a workspace.
  await page.getByRole('tab', { name: 'Results' }).click()
  await page.getByRole('button', { name: 'Why these results?' }).click()
  await expect(page.getByText('It does about as well as usual')).toBeVisible()
  const operator = newVisitor(newMachine())
  const credentials = { email: 'operator@zorvex.example', password: process.env.SAMPLE_PASSWORD ?? '' }
  await operator.auth.signInWithPassword(credentials)
  const off = { p_key: 'ai.ad_optimizer', p_workspace_id: owner.workspace_id, p_enabled: false }
  await operator.rpc('set_flag_override', off).throwOnError()
  await page.reload()
  await expect(page.getByRole('region', { name: 'Spend' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Why these results?' })).toHaveCount(0)
})
