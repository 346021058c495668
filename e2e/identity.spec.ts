/*
 * Tests of how a sign-in begins, is renewed, ends and carries over between tabs and workspaces.
 * Tabs of one context share localStorage, where the session lies under a key ending in
 * -auth-token. Some tests change that entry by hand to bring about what otherwise takes time, such
 * as a refused or expired token. The address is checked closely throughout, as it carries the way
 * back after a sign-in.
 */
import { expect, test } from '@playwright/test'
import { signIn, signInByForm, signOut } from './signIn'

test('a link opened signed out leads back to itself, query included', async ({ page }) => {
  await page.goto('/settings/team?tab=invitations')
  // The path and its query are encoded as one value, so the question mark becomes %3F and the
  // equals sign %3D, and tab stays part of the way back.
  await expect(page).toHaveURL('/auth/login?redirect=%2Fsettings%2Fteam%3Ftab%3Dinvitations')
  await signInByForm(page, 'maya', '/settings/team?tab=invitations')
  // After a reload only a stored session can still open the page.
  await page.reload()
  await expect(page.getByRole('heading', { name: 'Team', exact: true })).toBeVisible()
})

test('signing out in one tab takes the other along, and leaves nothing for the next person', async ({ context }) => {
  const page = await context.newPage()
  await signIn(page, 'maya')
  const other = await context.newPage()
  await other.goto('/settings/team')
  await expect(other.getByText('Maya Okafor').first()).toBeVisible()
  // Planted as a trace of maya, which must be gone once jonas has signed in.
  await other.evaluate(() => localStorage.setItem('zorvex:recent-pages', '["/customers/deals"]'))

  await signOut(page)
  await expect(page).toHaveURL('/auth/login')
  await expect(other).toHaveURL('/auth/login')
  await page.goto('/de/compare')
  await expect.poll(() => page.evaluate(() => localStorage.getItem('zorvex:site-language'))).toBe('de')

  await signInByForm(other, 'jonas')
  // The storage is read as one string, so a trace under any key would be found. Both tabs share
  // it, so reading it in one is enough.
  const left = await other.evaluate(() => JSON.stringify(localStorage))
  expect(left).not.toContain('maya@')
  expect(left).not.toContain('/customers/deals')
  await page.goto('/home')
  await expect(page).toHaveURL('/home')
  // What somebody reads on the website changes no language that a member has chosen.
  await expect(page.getByRole('heading', { name: /Good (morning|afternoon|evening)/ })).toBeVisible()
})

test('ten requests refused at once are answered after one renewal', async ({ page }) => {
  await signIn(page, 'maya')
  const renewals: string[] = []
  page.on('request', (request) => request.url().includes('grant_type=refresh_token') && renewals.push(request.url()))
  const statuses = await page.evaluate(async () => {
    // Only the access token is spoilt, both in storage and in the header. The refresh token stays
    // whole, so a renewal can still succeed.
    const key = Object.keys(localStorage).find((name) => name.endsWith('-auth-token'))!
    const session = JSON.parse(localStorage[key])
    localStorage[key] = JSON.stringify({ ...session, access_token: `${session.access_token}spoilt` })
    const headers = { authorization: `Bearer ${session.access_token}spoilt` }
    // The header carries the spoilt token, so a 200 means that the request was repeated with a
    // renewed one.
    const read = async () => (await fetch('/rest/v1/workspaces?select=id', { headers })).status
    return Promise.all(Array.from({ length: 10 }, read))
  })
  expect(statuses).toEqual(Array(10).fill(200))
  // All ten refusals have to wait for the same renewal. A second one would show up as another
  // entry.
  expect(renewals).toHaveLength(1)
})

test('a page opened while the server is away keeps its person, and fills once the server is back', async ({ page }) => {
  await signIn(page, 'maya', '/settings/team')
  await expect(page.getByRole('link', { name: /^Aiko Maeda/ })).toBeVisible()
  // Covers the four backend paths and nothing else, so the page's own files still load on reload.
  const backend = /\/(rest|auth|functions|storage)\/v1\//
  await page.route(backend, (route) => route.abort())
  await page.reload()
  await expect(page.getByRole('button', { name: 'Workspace Halden Ceramics' })).toBeVisible()
  // Several requests fail at once, yet they may raise only one alert between them.
  await expect(page.getByRole('alert')).toHaveCount(1)
  await page.unroute(backend)
  // Nothing is reloaded after the route is lifted, so the page has to try again by itself.
  await expect(page.getByRole('link', { name: /^Aiko Maeda/ })).toBeVisible({ timeout: 20_000 })
})

test('a link opens the workspace it belongs to, or says that it is closed and leads to one’s own', async ({ page }) => {
  await signIn(page, 'ida')
  await page.goto('/home?workspace=halden-shop')
  await expect(page.getByRole('heading', { name: 'You are not a member of this workspace' })).toBeVisible()
  await page.getByRole('button', { name: 'Open Halden Ceramics' }).click()
  // The parameter has to leave the address too, or a reload would ask for the closed workspace
  // again.
  await expect(page).toHaveURL('/home')
  await expect(page.getByRole('heading', { name: 'You are not a member of this workspace' })).toBeHidden()
  await signOut(page)
  await signInByForm(page, 'oskar')
  await page.goto('/home?workspace=halden-shop')
  await expect(page.getByRole('button', { name: 'Workspace Halden Shop' })).toBeVisible()
  await expect(page).toHaveURL('/home')
})

test('a sign-in that ends by itself says so in every tab, and leads back', async ({ page, context }) => {
  await signIn(page, 'jonas', '/settings/offline')
  const other = await context.newPage()
  await other.goto('/settings/profile')
  await expect(other.getByRole('heading', { name: 'Profile' })).toBeVisible()
  await page.evaluate(async () => {
    const key = Object.keys(localStorage).find((name) => name.endsWith('-auth-token'))!
    const session = JSON.parse(localStorage[key])
    const headers = { authorization: `Bearer ${session.access_token}` }
    // Ends the session on the server while the tabs still believe in it, so a later renewal is
    // refused. The local scope leaves other sessions of this person alone.
    await fetch('/auth/v1/logout?scope=local', { method: 'POST', headers })
    localStorage[key] = JSON.stringify({ ...session, expires_at: 1 })
    // With expires_at in the past and a bad token, this request makes the page attempt a renewal.
    // Its own result doesn't matter, hence the catch.
    await fetch('/rest/v1/workspaces?select=id', { headers: { authorization: 'Bearer spoilt' } }).catch(() => undefined)
  })
  await expect(page).toHaveURL('/auth/login?redirect=%2Fsettings%2Foffline&reason=session_expired')
  // Each tab keeps its own way back, though the session ended in only one of them.
  await expect(other).toHaveURL('/auth/login?redirect=%2Fsettings%2Fprofile&reason=session_expired')
  await expect(page.getByText('Your session has expired')).toBeVisible()
})
