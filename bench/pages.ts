import { gzipSync } from 'node:zlib'
import type { Browser, BrowserContext, Page } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { member, newTeam, newVisitor } from '~/tools/testPeople'

async function gzipSize(address: string): Promise<number> {
  const response = await fetch(address)
  const isScript = response.headers.get('content-type')?.includes('javascript')
  return isScript ? gzipSync(await response.bytes()).length : 0
}

/** What a browser asks for until a page shows what people open it for, and until `after` that. */
async function requestsOf(context: BrowserContext, path: string, isReady: (page: Page) => Promise<void>, after = 0) {
  const page = await context.newPage()
  // What is fetched ahead a moment after the page stands would count too, whenever the machine is busy.
  await page.addInitScript(
    (latest) => {
      const wait = window.setTimeout
      const patient = (work: TimerHandler, delay = 0) => wait(work, delay < latest ? delay : 1e9)
      window.setTimeout = patient as typeof window.setTimeout
    },
    Math.max(after, 1000),
  )
  const requests: string[] = []
  page.on('request', (request) => request.url().startsWith('http') && requests.push(request.url()))
  await page.goto(path)
  await isReady(page)
  const files = new Set(requests.filter((address) => new URL(address).pathname.endsWith('.js')))
  await page.waitForTimeout(after)
  await page.close()
  return { files, count: requests.length }
}

/** What a browser without a cache loads for a page, and how often it asks, also when it is opened again. */
async function load(...opening: Parameters<typeof requestsOf>) {
  const { files, count } = await requestsOf(...opening)
  const again = await requestsOf(...opening)
  const sizes = await Promise.all([...files].map(gzipSize))
  await opening[0].close()
  const bytes = sizes.reduce((sum, size) => sum + size, 0)
  return { bytes, script: `${Math.round(bytes / 1000)} kB`, requests: `${count}`, requestsAgain: `${again.count}` }
}

async function signedIn(browser: Browser, baseURL: string, who = 'maya') {
  const context = await browser.newContext({ baseURL })
  await signIn(await context.newPage(), who)
  const storageState = await context.storageState()
  await context.close()
  return browser.newContext({ baseURL, storageState })
}

/** Where visitors find the sample design that the editor opens too. */
async function sharedAddress(): Promise<string> {
  const body = { kind: 'design', id: sampleId('Autumn glazes, open link') }
  const { data } = await (await member('maya')).functions.invoke('link-address', { body })
  return `/p/d/${data.secret}`
}

const showsElements = (page: Page) => page.locator('[data-element-id]').first().waitFor()

/** Somebody who has typed the password of the sample's shop before. */
async function shopVisitor(browser: Browser, baseURL: string) {
  const context = await browser.newContext({ baseURL })
  const link = 'halden-for-restaurants'
  const body = { p_kind: 'shop', p_address: link, p_password: 'kiln' }
  const { data } = await newVisitor().rpc('open_link', body)
  const grant = jsonText(jsonObject(data).grant)
  const page = await context.newPage()
  await page.goto('/favicon.svg')
  await page.evaluate(([key, value]) => localStorage.setItem(key!, value!), [`zorvex:shop-grant:${link}`, grant])
  const storageState = await context.storageState()
  await context.close()
  return browser.newContext({ baseURL, storageState })
}

export default bench(async ({ browser, address }) => {
  const door = await load(await browser.newContext({ baseURL: address }), '/auth/login', (page) =>
    page.getByRole('button', { name: 'Sign in', exact: true }).waitFor(),
  )
  const { owner } = (await newTeam('owner')).people
  const home = await load(
    await signedIn(browser, address, owner.email),
    '/home',
    (page) => page.getByText('No meetings today').waitFor(),
    4000,
  )
  const create = await load(await signedIn(browser, address), '/create', (page) =>
    page.getByRole('link', { name: 'Autumn glazes' }).waitFor(),
  )
  const contacts = await load(await signedIn(browser, address), '/customers/contacts', (page) =>
    page.getByRole('row').nth(1).waitFor(),
  )
  const editorAddress = `/create/editor?design=${sampleId('Autumn glazes')}`
  const editor = await load(await signedIn(browser, address), editorAddress, showsElements)
  const shared = await load(await browser.newContext({ baseURL: address }), await sharedAddress(), showsElements)
  const portal = await load(await browser.newContext({ baseURL: address }), '/p/portal/press-kit', (page) =>
    page.getByRole('heading', { name: 'Press kit' }).waitFor(),
  )
  const menu = await load(await browser.newContext({ baseURL: address }), '/order/halden-shop', (page) =>
    page.getByRole('button', { name: 'Flat white', exact: true }).waitFor(),
  )
  const shop = await load(await shopVisitor(browser, address), '/brand/portals/shop/halden-for-restaurants', (page) =>
    page.getByRole('button', { name: 'Stoneware mug', exact: true }).waitFor(),
  )
  const form = await load(await browser.newContext({ baseURL: address }), '/form/workshop-booking', (page) =>
    page.getByLabel('Your name').waitFor(),
  )
  return {
    'Form on a website, script (gzip)': form.script,
    'Menu of a guest, script (gzip)': menu.script,
    'Portal of the brand, script (gzip)': portal.script,
    'Shop for customers, script (gzip)': shop.script,
    'Portal of the brand, requests': portal.requests,
    'Contacts, script with the frame (gzip)': contacts.script,
    'Sign-in page, script (gzip)': door.script,
    'Sign-in page, requests': door.requests,
    'Home, script (gzip)': home.script,
    'Home, requests': home.requests,
    'Home, requests when it is opened again (at most 40)': home.requestsAgain,
    'Create, script (gzip)': create.script,
    'Shared design, script (gzip)': shared.script,
    'Shared design, script against that of the editor (at most 40 %)': `${Math.round((shared.bytes / editor.bytes) * 100)} %`,
  }
})
