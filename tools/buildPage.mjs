import { readdir, readFile, writeFile } from 'node:fs/promises'
import { extname, join, resolve } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import { build } from 'vite'
import { writeSite } from './writeSite.mjs'

const folder = process.argv[2]
const wordy = new Set(['.html', '.js', '.mjs', '.css', '.json', '.svg', '.txt', '.xml', '.wasm', '.webmanifest'])

/** Puts a packed twin beside a file, so that the server never packs while somebody waits. */
async function packFile(path) {
  const bytes = await readFile(path)
  if (bytes.length >= 1000) await writeFile(`${path}.gz`, await promisify(gzip)(bytes, { level: 9 }))
}

/** Built by itself the document for people outside gets a few files of its own. */
const visitors = {
  build: { copyPublicDir: false, rolldownOptions: { input: 'app/visitors.html' } },
}
/** Built by itself, too: sharing files with it would make the application's own larger. */
const embed = { build: { copyPublicDir: false, rolldownOptions: { input: 'app/embed.html' } } }
/** The website, too: neither the application nor its sign-in page brings anything of it. */
const site = { build: { copyPublicDir: false, rolldownOptions: { input: 'app/site.html' } } }

/** The components of the website, for this process. */
const writerFolder = resolve(folder, '../site')
const writer = {
  configFile: false,
  root: 'app',
  envDir: '..',
  resolve: { tsconfigPaths: true },
  build: { ssr: 'src/site/writePages.tsx', outDir: writerFolder, emptyOutDir: true, copyPublicDir: false },
}

await Promise.all(
  [{}, visitors, embed, site, writer].map((options) =>
    build({ ...options, build: { outDir: resolve(folder), ...options.build }, logLevel: 'warn' }),
  ),
)
/** A first start has people waiting, and does more of it once it answers them. */
const packsLater = process.argv.includes('--pack-later')
await writeSite(folder, (language) => !packsLater || language === 'en')
const files = (await readdir(folder, { recursive: true })).filter(
  // Texts of all languages: most people need those of one.
  (file) => wordy.has(extname(file)) && !(packsLater && file.startsWith('locales')),
)
await Promise.all(files.map((file) => packFile(join(folder, file))))
if (!packsLater) await import('./packPage.mjs')
