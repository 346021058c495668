/**
 * Takes the pictures of the product that the website shows, in both themes, from a running copy with the sample workspace:
 * `SAMPLE_PASSWORD=kiln node tools/pictures/drawSiteScreens.mjs http://127.0.0.1:4400`, with the names of some products behind it
 * for these alone. It needs ImageMagick, and the browser of the tests (CHROMIUM, if Playwright has none of its own).
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { chromium } from '@playwright/test'
import { runnerImport } from 'vite'

const folder = 'app/public/images/site'
const [address = 'http://127.0.0.1:4400', ...chosen] = process.argv.slice(2)
const { module } = await runnerImport(resolve('modules/site/services/data/products.ts'))
const desk = { width: 1280, height: 800 }
/** What is typed before anything is shown there: the passphrase and the PIN of the sample. */
const keys = { 'password-manager': 'kiln harbour lantern oak\n', 'epos-pos': '4711' }
/** What greets people who are new: where, and how it is closed. */
const hints = [
  [/\/home$/, 'Set up your workspace', 'Close the checklist'],
  [/\/create\/editor/, 'How do you want to work?', 'Close'],
]
const screens = [
  { name: 'home', screen: ['/home'], viewport: desk },
  { name: 'home-phone', screen: ['/home'], viewport: { width: 390, height: 780 } },
  ...module.siteProducts.map(({ slug, screen }) => ({ name: slug, screen, viewport: desk })),
].filter(({ name }) => chosen.length === 0 || chosen.includes(name))

/** Until nothing is on its way any more. */
async function settle(page) {
  await page.waitForLoadState('networkidle')
  const isStill = () => !document.querySelector('.animate-skeleton, .animate-spin')
  await page.waitForFunction(isStill, null, { timeout: 15_000 }).catch(() => undefined)
  await page.waitForTimeout(500)
}

async function open(page, { name, screen: [path, ...opened], viewport }) {
  await page.setViewportSize(viewport)
  await page.goto(path)
  await settle(page)
  if (keys[name]) await page.keyboard.type(keys[name], { delay: 50 })
  for (const words of opened) {
    // In lists at the side the same name may stand before it.
    await page.locator('#root').getByText(words, { exact: true }).last().click()
    await settle(page)
  }
  for (const [address, hint, close] of hints) {
    if (!address.test(page.url())) continue
    const button = page.getByRole('region', { name: hint }).getByRole('button', { name: close })
    const isThere = await button.click({ timeout: 15_000 }).then(
      () => true,
      () => false,
    )
    // Until the message about it has gone, too.
    if (isThere) await page.waitForTimeout(9000)
  }
  await page.mouse.move(0, 0)
}

mkdirSync(folder, { recursive: true })
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
try {
  const page = await browser.newPage({ baseURL: address, deviceScaleFactor: 1.5, serviceWorkers: 'block' })
  await page.goto('/auth/login')
  await page.getByLabel('Email address').fill('maya@halden.example')
  await page.getByLabel('Password', { exact: true }).fill(process.env.SAMPLE_PASSWORD ?? '')
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.waitForURL('**/home')
  for (const screen of screens) {
    await open(page, screen)
    for (const theme of ['light', 'dark']) {
      await page.evaluate((isDark) => document.documentElement.classList.toggle('dark', isDark), theme === 'dark')
      await settle(page)
      const input = await page.screenshot({ animations: 'disabled' })
      execFileSync('convert', ['-', '-strip', '-quality', '82', `${folder}/${screen.name}-${theme}.webp`], { input })
    }
    console.log(screen.name)
  }
} finally {
  await browser.close()
}
