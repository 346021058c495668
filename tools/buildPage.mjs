import { readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import { build } from 'vite'

const folder = '.build/app'
const wordy = new Set(['.html', '.js', '.mjs', '.css', '.json', '.svg', '.txt', '.wasm', '.webmanifest'])
const packers = {
  '.br': promisify(brotliCompress),
  '.gz': (bytes) => promisify(gzip)(bytes, { level: 9 }),
}

/** Puts packed twins beside a file, so that the server never packs while somebody waits. */
async function packFile(path) {
  const bytes = await readFile(path)
  if (bytes.length < 1000) return
  for (const [ending, pack] of Object.entries(packers)) await writeFile(path + ending, await pack(bytes))
}

/** Built by itself the document for people outside gets a few files of its own. */
const visitors = {
  build: { copyPublicDir: false, rolldownOptions: { input: 'app/visitors.html' } },
}
/** Built by itself, too: sharing files with it would make the application's own larger. */
const embed = { build: { copyPublicDir: false, rolldownOptions: { input: 'app/embed.html' } } }

await rm(folder, { recursive: true, force: true })
await Promise.all([{}, visitors, embed].map((options) => build({ ...options, logLevel: 'warn' })))
const files = await readdir(folder, { recursive: true })
await Promise.all(files.filter((file) => wordy.has(extname(file))).map((file) => packFile(join(folder, file))))
