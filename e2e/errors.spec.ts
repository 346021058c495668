/*
 * Breaks or withholds the scripts that the app loads on demand and checks what somebody sees then:
 * an error page with a number, a single reload, a notice about a lost workspace, or a retry. The
 * scripts are found by searching the built files, so a build must exist in .build/app/assets and
 * be the one that is served. Each test signs in on another settings page first, so that the screen
 * in question is still to be loaded when its script is tampered with.
 */
import { readdir, readFile } from 'node:fs/promises'
import { type APIRequestContext, expect, test, type Page } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

/** The script of the release that holds a screen, as the routes name it. */
async function scriptOf(screen: string): Promise<string> {
  for (const file of await readdir('.build/app/assets')) {
    const text = file.endsWith('.js') ? await readFile(`.build/app/assets/${file}`, 'utf8') : ''
    // Matches the built form of a lazy import. For TeamScreen,
    // import("./Team-a1.js").then(e=>e.TeamScreen) yields Team-a1.js. The word boundary keeps a
    // longer name with the same beginning from matching, and a file without a match leaves the
    // name undefined, so the search goes on.
    const [, name] = new RegExp(`import\\(.\\./([\\w-]+\\.js).\\)\\.then\\(\\w+=>\\w+\\.${screen}\\b`).exec(text) ?? []
    if (name) return `**/assets/${name}`
  }
  throw new Error(`No script of the release brings ${screen}`)
}

/** Lets the screen in a script of the release throw as soon as it is drawn. */
async function breakScreen(page: Page, name: string, message: string) {
  await page.route(await scriptOf(name), (route) =>
    route.fulfill({
      contentType: 'text/javascript',
      body: `export function ${name}() { throw new Error(${JSON.stringify(message)}) }`,
    }),
  )
}

/** What Nadia of support finds in the helpdesk. */
async function ticketsAbout(request: APIRequestContext, message: string) {
  const credentials = { email: 'nadia@halden.example', password: process.env.SAMPLE_PASSWORD }
  const session = await request.post('/auth/v1/token?grant_type=password', { data: credentials })
  const { access_token } = await session.json()
  // The asterisk is the wildcard of the REST filter, so a subject matches when it ends in the
  // message, whatever number stands before it. The token makes the query run with the rights of
  // the support account.
  const tickets = await request.get('/rest/v1/hub_support_tickets', {
    params: { select: 'subject,customer_name', subject: `like.*${message}` },
    headers: { authorization: `Bearer ${access_token}` },
  })
  return tickets.json()
}

test('a broken page leaves the frame, shows its number, and reports itself to support', async ({ page, request }) => {
  // The random part ties the ticket to this run, so the exact list expected below also proves that
  // the failure was reported just once.
  const message = `Kiln ${crypto.randomUUID()} is cold`
  await breakScreen(page, 'TeamScreen', message)
  await signIn(page, 'maya', '/settings/offline')
  await page.getByRole('link', { name: 'Team' }).click()
  await expect(page.getByRole('heading', { name: 'This page stopped working' })).toBeVisible()
  await expect(page.getByText('Support has been notified')).toBeVisible()

  // Turns "Error ERR-…" into the bare number, which the ticket's subject carries in square
  // brackets.
  const number = (await page.getByText(/^Error ERR-/).textContent())!.replace('Error ', '')
  expect(await ticketsAbout(request, message)).toEqual([
    { subject: `[${number}] ${message}`, customer_name: 'Maya Okafor' },
  ])

  await page.getByRole('button', { name: 'Home' }).click()
  await expect(page.getByRole('heading', { name: /^Good/ })).toBeVisible()
})

test('a module that a new release has moved opens after one reload', async ({ page }) => {
  // Counts requests for whole documents: true adds 1 and false adds 0. Following a link inside the
  // app does not count.
  let loads = 0
  // A page asks for its scripts while its document is still on the way.
  page.on('request', (request) => (loads += Number(request.isNavigationRequest())))
  await signIn(page, 'maya', '/settings/offline')
  // Taken after signing in, whose own page loads must not count. While the count stands here the
  // script is answered with 404; the reload raises it by one and lets the real script through.
  const before = loads
  await page.route(await scriptOf('TeamScreen'), (route) =>
    loads === before ? route.fulfill({ status: 404 }) : route.continue(),
  )
  await page.getByRole('link', { name: 'Team' }).click()
  await expect(page.getByRole('link', { name: /^Aiko Maeda/ })).toBeVisible()
  expect(loads).toBe(before + 1)
  await expect(page).toHaveURL(/\/settings\/team$/)
})

test('whoever loses their workspace in a tab of an older release is told so', async ({ page, request }) => {
  const { owner, member, workspace_id } = await newTeam(request, 'Kiln of yesterday', { hasLogo: false })
  await signIn(page, member.email, '/settings/offline')
  await expect(page.getByRole('button', { name: 'Workspace Kiln of yesterday' })).toBeVisible()
  let isOld = true
  // Turns false at the first request for a document, and &&= keeps it false from then on. Until
  // that reload the tab behaves like one whose scripts are gone from the server.
  page.on('request', (one) => (isOld &&= !one.isNavigationRequest()))
  await page.route(await scriptOf('WithoutWorkspace'), (route) =>
    isOld ? route.fulfill({ status: 404 }) : route.continue(),
  )
  const user_id = (await member.client.auth.getUser()).data.user?.id ?? ''
  // Removes the membership behind the open page's back. Nothing is clicked afterwards, so the page
  // has to notice the loss by itself.
  await owner.client.from('memberships').delete().match({ workspace_id, user_id }).throwOnError()
  await expect(page.getByRole('heading', { name: 'You are not in a workspace yet' })).toBeVisible()
})

test('a page that the network did not bring can be tried again without a reload', async ({ page, context }) => {
  await signIn(page, 'maya', '/settings/offline')
  const team = page.getByRole('link', { name: 'Team' })
  // The page has to be up before the connection goes, so that only the script of the next screen
  // is missing.
  await expect(team).toBeVisible()
  await context.setOffline(true)
  await team.click()
  await expect(page.getByRole('heading', { name: 'This page could not be loaded' })).toBeVisible()
  await context.setOffline(false)
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByRole('link', { name: /^Aiko Maeda/ })).toBeVisible()
})
