/**
 * Draws the pictures of the page Start anew, after a change to `editorCards.mjs`: `node tools/pictures/drawEditorCards.mjs`.
 * It needs ImageMagick, and the browser of the tests (CHROMIUM, if Playwright has none of its own).
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { editorCards, pictureOf } from './editorCards.mjs'

const folder = 'app/public/images/editor-cards'
mkdirSync(folder, { recursive: true })
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
const page = await browser.newPage({ viewport: { width: 480, height: 320 }, deviceScaleFactor: 1.5 })
for (const name of Object.keys(editorCards)) {
  const file = `${folder}/${name}`
  await page.setContent(`<body style="margin:0">${pictureOf(name)}</body>`)
  const input = await page.screenshot()
  execFileSync('convert', ['-', '-strip', '+dither', '-colors', '96', `PNG8:${file}.png`], { input })
  execFileSync('convert', [`${file}.png`, '-define', 'webp:lossless=true', '-define', 'webp:method=6', `${file}.webp`])
}
await browser.close()
