import { existsSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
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
async function packFile({ path, bytes, quality }) {
  const packed = await promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } })
  const draft = `${path}.${process.pid}`
  // At once: in line with all that is still to be packed, each file would be written at the very end.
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
    bytes: readFileSync(join(folder, file)),
    quality: isText(file) ? 6 : 11,
  }))
  .toSorted((one, other) => other.bytes.length - one.bytes.length)
await Promise.all(waiting.map(packFile))
writeFileSync(join(folder, '../packed'), '')
