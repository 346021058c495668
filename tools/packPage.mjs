import { existsSync, readdirSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import { writeSite } from './writeSite.mjs'

/** That of the page, also where its build goes on with this. */
const folder = process.argv[2]
/** What a first start has left for later: the website in all languages but English. */
const pages = existsSync(join(folder, 'de.html')) ? [] : await writeSite(folder, (language) => language !== 'en')
const files = new Set(readdirSync(folder, { recursive: true }))

/** Those of all languages. */
const isText = (file) => file.startsWith('locales') && file.endsWith('.json')

/** A server may answer from here already: it finds all of a file, or none. */
async function packFile({ path, quality }) {
  const params = { [constants.BROTLI_PARAM_QUALITY]: quality }
  const packed = await promisify(brotliCompress)(readFileSync(path), { params })
  const draft = `${path}.${process.pid}`
  writeFileSync(draft, packed)
  renameSync(draft, `${path}.br`)
}

// Gives what the build has packed its smallest form, too, and goes on where it was ended before. The largest file takes
// as long as hundreds of others, so it begins first.
const waiting = [...files]
  .filter((file) => (files.has(`${file}.gz`) || isText(file) || pages.includes(file)) && !files.has(`${file}.br`))
  // The smallest form of thousands of texts would take minutes.
  .map((file) => ({
    path: join(folder, file),
    size: statSync(join(folder, file)).size,
    quality: isText(file) ? 6 : 11,
  }))
  .toSorted((one, other) => other.size - one.size)
  .values()

/** As many at a time as there are hands for it: each that waits would hold its memory from the start. */
const hands = Number(process.env.UV_THREADPOOL_SIZE ?? 4)
const pack = async () => {
  for (const file of waiting) await packFile(file)
}
await Promise.all(Array.from({ length: hands }, pack))
writeFileSync(join(folder, '../packed'), '')
