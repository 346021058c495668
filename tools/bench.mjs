import { readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { findBrowser, installPackages } from './install.mjs'
import { buildRelease } from './releases.mjs'

installPackages()
const executablePath = findBrowser()
await import('./socket.mjs')
const { rolldown } = await import('rolldown')
const { backendBundle, buildBackend } = await import('./buildBackend.mjs')
const { runBackend } = await import('./runBackend.mjs')
const { samplePassword } = await import('./startBackend.mjs')
const { chromium } = await import('@playwright/test')

/** `npm run bench pages` measures only that. */
const chosen = process.argv.slice(2)
const names = readdirSync('bench')
  .map((file) => file.replace(/\.ts$/, ''))
  .filter((name) => chosen.length === 0 || chosen.includes(name))

async function buildBench() {
  const { output, ...options } = backendBundle()
  const input = Object.fromEntries(names.map((name) => [name, `./bench/${name}.ts`]))
  const bundle = await rolldown({ ...options, input })
  await bundle.write({ ...output, dir: '.build/bench' })
  await bundle.close()
}

await Promise.all([buildRelease(), buildBackend(), buildBench()])

const backend = await runBackend()
const browser = await chromium.launch({ executablePath, args: ['--disable-background-networking'] })
process.env.TEST_BACKEND = backend.address
process.env.TEST_SERVICE_KEY = backend.serviceKey
process.env.SAMPLE_PASSWORD = samplePassword
try {
  for (const name of names) {
    const { default: measure } = await import(resolve(`.build/bench/${name}.js`))
    const lines = await measure({ address: backend.address, browser })
    for (const [title, value] of Object.entries(lines)) console.log(`${value.padStart(9)}  ${title}`)
  }
} finally {
  await browser.close()
  await backend.stop()
}
