import type { Page } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { password } from './people'

/** Gives the browser a session of this person, as if they had signed in there before. */
async function keepSession(page: Page, email: string) {
  const isNew = email.endsWith('@people.example')
  const credentials = { email, password: isNew ? password : process.env.SAMPLE_PASSWORD }
  const answer = await page.request.post('/auth/v1/token?grant_type=password', { data: credentials })
  if (!answer.ok()) throw new Error(`${email} cannot sign in: ${await answer.text()}`)
  const session = await answer.json()
  // Maya belongs to two workspaces, and a session begins where she was last: maybe in the other one, on another road.
  if (email === 'maya@halden.example') {
    const headers = { authorization: `Bearer ${session.access_token}` }
    const data = { tenant_id: sampleId('Halden Ceramics') }
    await page.request.post('/functions/v1/omnar-sso-bootstrap', { headers, data })
  }
  // Any file of the application opens its storage, where the backend client looks under the name of the host.
  await page.goto('/favicon.svg')
  const keep = (value: string) => {
    localStorage.setItem(`sb-${location.hostname.split('.')[0]}-auth-token`, value)
    // The question how somebody wants to work would lie over the first design of each road.
    localStorage.setItem('zorvex:experience-chosen', 'true')
  }
  await page.evaluate(keep, JSON.stringify(session))
}

/** Fills the form of the sign-in, which leads on to where somebody wanted to go. */
export async function signInByForm(page: Page, name: string, path = '/home'): Promise<void> {
  await page.getByLabel('Email address').fill(`${name}@halden.example`)
  await page.getByLabel('Password', { exact: true }).fill(process.env.SAMPLE_PASSWORD ?? '')
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.waitForURL((url) => url.pathname + url.search === path)
}

/**
 * Opens a page as a member of the sample workspace, by first name, or as somebody else by address, in a browser where they
 * are signed in already: that takes half as long as the form.
 */
export async function signIn(page: Page, name = 'maya', path = '/home'): Promise<void> {
  await keepSession(page, name.includes('@') ? name : `${name}@halden.example`)
  await page.goto(path)
  await page.waitForURL((url) => url.pathname + url.search === path)
  // A design is seen before it can be worked on.
  if (path.startsWith('/create/editor?design='))
    await page.getByRole('application').or(page.getByRole('heading')).first().waitFor()
}

export async function signOut(page: Page) {
  await page.getByRole('button', { name: /@halden\.example/ }).click()
  await page.getByRole('menuitem', { name: 'Sign out' }).click()
  await page.waitForURL((url) => url.pathname === '/auth/login')
}
