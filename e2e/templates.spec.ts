/*
 * Follows designs from the gallery of templates into the editor, and from a design back to a
 * template. Each test makes its own owner and workspace, so what it writes is kept apart from the
 * other tests. page() and text() build the JSON for template pages, and elements are later found
 * by the ids given there. Two tests cut off chosen requests by a route that reads a flag, so that
 * the page meets a failure first and can succeed on the next attempt once the flag is turned.
 */
import { expect, type Locator, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

/**
 * Gives a list, since a template holds its pages as an array, here with a single page.
 */
const page = (...elements: Record<string, string | number>[]) => [
  { id: 'p1', name: 'Front', width: 600, height: 400, elements },
]
const text = (id: string, words: string, y: number) => {
  return { id, type: 'text', text: words, x: 40, y, width: 300, height: 50, fontSize: 40, fill: '#33483f' }
}

test('a design begins in the gallery, keeps to its template, and moves on to another one', async ({ page: tab }) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of cards')
  const common = { workspace_id, scope: 'tenant', project_type: 'design', width: 210, height: 297, unit: 'mm' }
  // With Badge and Sign this makes 66 rows, enough for the list to be loaded in parts. All 64
  // share sort_order 9 and so come after those two, which have 0 and 1.
  const many = Array.from({ length: 64 }, (_, index) => ({ ...common, name: `Label ${index}`, sort_order: 9 }))
  const mark = { id: 'mark', type: 'rectangle', x: 400, y: 40, width: 100, height: 100, fill: '#b9563a' }
  // The template is locked, and 'mail' is the one element with an entry: its text may be changed,
  // as long as it is an email address. 'mark' has none and is reported as fixed further down.
  const project_data = {
    template_permission: { locked: true, design_download: 'restricted' },
    element_permissions: { mail: { text_editContent: 'allow', email: true } },
  }
  const badge = { ...common, name: 'Badge', pages: page(mark, text('mail', 'a@b.example', 200)), project_data }
  const sign = { ...common, name: 'Sign', pages: page(text('line', 'Open', 40)) }
  const front = [badge, sign].map((row, sort_order) => ({ ...row, sort_order }))
  await client.from('design_templates').insert(front).throwOnError()
  await client.from('design_templates').insert(many).throwOnError()

  // The connection is lost after the first part of the list.
  const isNext = (address: URL) => address.pathname.endsWith('/rpc/browse_templates')
  let isLost = true
  // The first part asks with offset 0 and goes through; later parts are aborted. The handler reads
  // isLost at each request, so setting it to false is enough and the route can stay.
  await tab.route(isNext, (route) =>
    isLost && route.request().postDataJSON()?.p_offset > 0 ? route.abort() : route.continue(),
  )
  await signIn(tab, email, '/create/templates?category=own')
  const templates = tab.getByRole('list', { name: 'Templates' })
  // The size comes from the row, 210 by 297 mm, and not from the page inside it, which is 600 by
  // 400.
  await expect(templates.getByRole('button', { name: 'Badge 210 × 297 mm · 1 page' })).toBeVisible()
  await templates.getByRole('button').first().focus()
  // The wheel scrolls what lies under the pointer, so the pointer is moved over the page first.
  await tab.mouse.move(700, 500)
  await tab.mouse.wheel(0, 20_000)
  await expect(tab.getByText('More templates could not be loaded')).toBeVisible()
  // What had been loaded stays in the list when the next part fails.
  expect(await templates.getByRole('button').count()).toBeGreaterThan(0)
  isLost = false
  await tab.getByRole('button', { name: 'Try again' }).click()
  await expect(tab.getByText('More templates could not be loaded')).toBeHidden()

  await tab.getByRole('searchbox', { name: 'Search templates' }).fill('badge')
  await templates.getByRole('button', { name: 'Badge' }).click()
  await tab.getByRole('button', { name: 'Use template' }).click()
  const element = (id: string) => tab.locator(`[role="application"] [data-element-id="${id}"]`)
  await element('mail').dblclick()
  await tab.keyboard.press('ControlOrMeta+a')
  await tab.keyboard.type('Ida')
  await expect(tab.getByText('Write an email address')).toBeVisible()
  await tab.keyboard.type('@kiln.example')
  await expect(tab.getByText('Write an email address')).toBeHidden()
  await tab.keyboard.press('Escape')
  await element('mark').click()
  await expect(tab.getByRole('button', { name: 'The template fixes this' })).toBeVisible()
  await tab.getByRole('button', { name: 'Export', exact: true }).click()
  // The template restricts downloads, so a request for approval opens instead of an export. It is
  // cancelled, which leaves the design free for the next steps.
  await tab.getByRole('dialog', { name: 'Export design' }).getByRole('button', { name: 'Export' }).click()
  await tab.getByRole('dialog', { name: 'Request approval' }).getByRole('button', { name: 'Cancel' }).click()

  await tab.getByRole('button', { name: 'Badge', exact: true }).click()
  await tab.getByRole('menuitem', { name: 'Change template' }).click()
  await tab.getByRole('dialog').getByRole('button', { name: 'Sign' }).click()
  await tab.getByRole('button', { name: 'Use template' }).click()
  // The words typed into 'mail' move to 'line', the one text of the new template, although the ids
  // differ. The rectangle has no counterpart there and disappears.
  await expect(element('line')).toHaveText('Ida@kiln.example')
  await expect(element('mark')).toBeHidden()
  await tab.getByRole('button', { name: 'Export', exact: true }).click()
  // Sign was stored without project_data, so the restriction on downloads is gone along with the
  // old template.
  await expect(tab.getByRole('dialog', { name: 'Export design' })).toBeVisible()
  await expect(tab.getByText('Somebody has to approve')).toBeHidden()
  // The dialog has to be closed before the undo, so that the shortcut reaches the editor.
  await tab.keyboard.press('Escape')
  await expect(tab.getByRole('dialog')).toBeHidden()
  await tab.keyboard.press('ControlOrMeta+z')
  // One undo brings back the former template together with the words that were typed in it, not
  // its original text.
  await expect(element('mark')).toBeVisible()
  await expect(element('mail')).toHaveText('Ida@kiln.example')
})

test('a sentence becomes designs in the look of the company, and one of them a design to work on', async ({
  page: tab,
}) => {
  const { email } = await newOwner(tab.request, 'Kiln of offers')
  await signIn(tab, email, '/create/templates')
  const field = tab.getByRole('searchbox', { name: 'Search templates' })
  await field.fill('instagram post for the autumn sale')
  await field.press('Enter')
  const designs = tab.getByRole('list', { name: 'Made for you' }).getByRole('button')
  await expect(designs).toHaveCount(3)
  await expect(tab.getByText('Made without AI')).toBeVisible()
  await tab.getByRole('button', { name: 'Format Instagram post, 1080 × 1080' }).click()
  await tab.getByRole('menuitemcheckbox', { name: 'Story, 1080 × 1920' }).click()
  // The handle is the name of the workspace, 'Kiln of offers', in lower case and without spaces.
  await expect(designs.first()).toContainText('@kilnofoffers')
  await expect(designs.first()).toContainText('See More')

  await designs.first().click()
  // The pattern is anchored at both ends, so a longer text that merely contains these words is not
  // taken for the headline.
  const headline = (place: Locator) => place.locator('[data-element-id]').filter({ hasText: /^Autumn sale$/ })
  const badge = (place: Locator) => place.locator('[data-element-id]').filter({ hasText: /^OFFER$/ })
  /** How far apart they are, in widths of the headline. */
  const distance = async (place: Locator) => {
    const [one, other] = [await headline(place).boundingBox(), await badge(place).boundingBox()]
    // Dividing by the width of the headline takes out the scale, so a small preview can be
    // compared with the large stage. With a headline 200 wide and a badge 50 further right and 20
    // further down, the result is 0.25 + 0.1 = 0.35. If either has no box, the result is NaN.
    return one && other ? (other.x - one.x) / one.width + (other.y - one.y) / one.width : Number.NaN
  }
  let shown = Number.NaN
  // The left side is read before the assignment on the right, so this compares the last distance
  // with a new one and keeps the new one. NaN equals nothing, not even itself: the first round is
  // always false, and a missing box never counts as still.
  const isStill = async () => shown === (shown = await distance(designs.first()))
  await expect.poll(isStill).toBe(true)
  await tab.getByRole('button', { name: 'Use template' }).click()
  await expect(tab.getByRole('button', { name: 'Autumn sale', exact: true })).toBeVisible()
  const stage = tab.getByRole('application')
  await expect(headline(stage)).toBeVisible()
  // A precision of 1 accepts a difference below 0.05 widths. It is polled because the stage may
  // still be settling.
  await expect.poll(() => distance(stage)).toBeCloseTo(shown, 1)
  await headline(stage).dblclick()
  await tab.keyboard.press('ControlOrMeta+a')
  await tab.keyboard.type('Winter sale')
  await expect(stage.getByText('Winter sale')).toBeVisible()
})

test('post, story and banner of a collection are begun together, in one folder', async ({ page: tab }) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of campaigns')
  const common = { workspace_id, scope: 'tenant', project_type: 'design', status: 'published', category: 'Autumn sale' }
  const sizes = { Post: [1080, 1080], Story: [1080, 1920], Banner: [1200, 628] }
  const rows = Object.entries(sizes).map(([name, [width, height]]) => {
    const pages = [{ id: 'p1', name, width, height, elements: [text('line', `Autumn sale, ${name}`, 40)] }]
    return { ...common, name: `${name} of autumn`, width, height, pages }
  })
  await client.from('design_templates').insert(rows).throwOnError()
  await signIn(tab, email, '/create/templates')
  await tab.getByRole('button', { name: 'Manage' }).click()
  await expect(tab.getByRole('button', { name: 'Banner of autumn' })).toBeVisible()
  await tab.getByRole('button', { name: 'New category' }).click()
  await tab.getByRole('textbox', { name: 'Name' }).fill('Campaigns')
  await tab.getByRole('button', { name: 'Create category' }).click()
  await tab.getByRole('button', { name: 'New collection' }).click()
  // The name equals the category of the three rows, and nothing else in this test puts them into
  // the collection.
  await tab.getByRole('textbox', { name: 'Name' }).fill('Autumn sale')
  await tab.getByRole('checkbox', { name: 'Its templates belong together' }).check()
  await tab.getByRole('button', { name: 'Create collection' }).click()
  await expect(tab).toHaveURL(/\/autumn-sale$/)

  await tab.goto('/create/templates')
  await tab.getByRole('searchbox', { name: 'Search templates' }).fill('instagram post for the autumn sale')
  await tab.keyboard.press('Enter')
  // One of them cannot be made at first; what was made is not made again.
  const isMaking = (address: URL) => address.pathname.endsWith('/functions/v1/projects-api')
  let isLost = true
  // Aborts the request whose body mentions the story and lets the others pass, so the first press
  // can leave part of the set made.
  await tab.route(isMaking, (route) =>
    isLost && route.request().postData()?.includes('Story of autumn') ? route.abort() : route.continue(),
  )
  await tab.getByRole('button', { name: 'Begin all 3' }).click()
  await expect(tab.getByText('Network request failed')).toBeVisible()
  isLost = false
  await tab.getByRole('button', { name: 'Begin all 3' }).click()
  await expect(tab).toHaveURL(/\/create\/projects\?folder=/)
  await expect(tab.getByRole('heading', { name: 'Autumn sale' })).toBeVisible()
  const { data } = await client.from('workspace_design_projects').select('name, folder_id').throwOnError()
  // Each name is there exactly once, so the second press has not repeated what the first one made.
  // The query asks for no order, hence the sorting.
  expect(data.map(({ name }) => name).toSorted()).toEqual(['Banner of autumn', 'Post of autumn', 'Story of autumn'])
  // A set keeps equal values once, so size 1 means that all three share a folder, even though they
  // were made in two attempts.
  expect(new Set(data.map(({ folder_id }) => folder_id)).size).toBe(1)
})

test('a design becomes a template, which shows what others do not have yet', async ({ page: tab }) => {
  const { email, workspace_id } = await newOwner(tab.request, 'Kiln of signs')
  await signIn(tab, email, `/create/editor?mode=blank&wsid=${workspace_id}`)
  await tab.getByRole('button', { name: 'Untitled design' }).click()
  await tab.getByRole('menuitem', { name: 'Save as template' }).click()
  await tab.getByRole('textbox', { name: 'Name' }).fill('Sign')
  await tab.getByRole('button', { name: 'Save template' }).click()
  await expect(tab.getByText('Template saved successfully')).toBeVisible()
  // The wait for the new browser tab begins before the click that opens it, so that the event is
  // not missed.
  const opening = tab.context().waitForEvent('page')
  await tab.getByRole('button', { name: 'Open template' }).click()
  const template = await opening
  await expect(template).toHaveURL(/editor\?template=/)
  // A template saved from a design begins as a draft and has to be published separately.
  await expect(template.getByText('Draft')).toBeVisible()
  await template.getByRole('button', { name: 'Publish' }).click()
  // Without exact, getByText ignores case and looks for parts, so 'Unpublished changes' would pass
  // as 'Published'.
  await expect(template.getByText('Published', { exact: true })).toBeVisible()
  // Changes the width after publishing, which leaves the template ahead of what others have.
  await template.getByRole('spinbutton', { name: 'W' }).fill('500')
  await template.keyboard.press('Enter')
  await expect(template.getByText('Unpublished changes')).toBeVisible()
})
