import { spawn } from 'node:child_process'
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { findBrowser, installPackages } from './install.mjs'
import { buildRelease } from './releases.mjs'

installPackages()
const browser = findBrowser()
const { buildBackend } = await import('./buildBackend.mjs')
const { runBackends } = await import('./runBackend.mjs')
const { samplePassword } = await import('./startBackend.mjs')

const folder = '.build/pages'

/** `npm run pages -- -g "1 of 24"` looks at a part. */
const chosen = process.argv.slice(2)

function grouped(all, nameOf) {
  const groups = new Map()
  for (const one of all) groups.set(nameOf(one), [...(groups.get(nameOf(one)) ?? []), one])
  return [...groups]
}

const escape = (text) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** All pictures on contact sheets, those with findings first. */
const album = (seen) => `<!doctype html><meta charset="utf-8"><title>Every page</title>
<style>body{font:13px sans-serif;margin:16px}section{display:grid;grid-template-columns:repeat(auto-fill,minmax(300px,1fr));gap:16px}
figure{margin:0}img{width:100%;border:1px solid #ccc}li{color:#b00020;overflow-wrap:anywhere}</style>
${grouped(seen, ({ look }) => look)
  .map(
    ([look, all]) =>
      `<h1>${look}</h1><section>${all
        .toSorted((one, other) => other.found.length - one.found.length)
        .map(
          ({ place, picture, found }) =>
            `<figure><a href="${picture}"><img loading="lazy" src="${picture}" alt=""></a><figcaption>${escape(place)}<ul>${found.map((one) => `<li>${escape(one)}`).join('')}</ul></figcaption></figure>`,
        )
        .join('')}</section>`,
  )
  .join('')}`

await Promise.all([buildRelease(), buildBackend()])
rmSync(folder, { recursive: true, force: true })
mkdirSync(folder, { recursive: true })
writeFileSync(`${folder}/seen.jsonl`, '')
const workers = availableParallelism()
const backends = await runBackends(Math.ceil(workers / 3), 'tools/start.mjs')
const env = {
  ...process.env,
  TEST_BACKENDS: JSON.stringify(backends.places),
  SAMPLE_PASSWORD: samplePassword,
  CHROMIUM: browser,
}
const options = ['test', '-c', 'e2e/pages', `--workers=${workers}`, ...chosen]
const looking = spawn('node_modules/.bin/playwright', options, { stdio: 'inherit', env })
await new Promise((resolve) => looking.once('exit', resolve))
await backends.stop()

const seen = readFileSync(`${folder}/seen.jsonl`, 'utf8')
  .split('\n')
  .filter(Boolean)
  .map((line) => JSON.parse(line))
const kinds = grouped(
  seen.flatMap(({ look, found }) => found.map((one) => ({ look, kind: one.replace(/\d+/g, '…').split(/[:,]/)[0] }))),
  ({ look, kind }) => `${look}: ${kind}`,
)
writeFileSync(`${folder}/index.html`, album(seen))
for (const [kind, all] of kinds) console.log(`${String(all.length).padStart(5)}  ${kind}`)
console.log(`\n${seen.length} pictures with what was found on them: ${folder}/index.html`)
