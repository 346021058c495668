import { readdir, readFile, writeFile } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import { build } from 'vite'

const folder = '.build/app'
const wordy = new Set(['.html', '.js', '.mjs', '.css', '.json', '.svg', '.txt', '.wasm', '.webmanifest'])
const packers = {
  '.br': (bytes) => promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  '.gz': (bytes) => promisify(gzip)(bytes, { level: 9 }),
}

/** Puts packed twins beside a file, so that the server never packs while somebody waits. */
async function packFile(path) {
  const bytes = await readFile(path)
  if (bytes.length < 1000) return
  for (const [ending, pack] of Object.entries(packers)) await writeFile(path + ending, await pack(bytes))
}

await build({ logLevel: 'warn' })
const files = await readdir(folder, { recursive: true })
await Promise.all(files.filter((file) => wordy.has(extname(file))).map((file) => packFile(join(folder, file))))
