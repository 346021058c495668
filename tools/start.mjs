import cluster from 'node:cluster'
import { existsSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { installPackages } from './install.mjs'
import { checkNames } from './names.mjs'
import { run } from './run.mjs'
import { readMark, sourceMark } from './sourceMark.mjs'

installPackages()
const mark = sourceMark()
// Tests build the server's part, too. Where they were stopped midway its last file is missing.
if (readMark('.build/mark') !== mark || !existsSync('.build/backend/functions.json')) {
  try {
    checkNames()
  } catch (error) {
    console.error(error.message)
    process.exit(1)
  }
  console.log('Building…')
  const { buildBackend } = await import('./buildBackend.mjs')
  const isFirst = !process.env.DATABASE_URL && !existsSync(join(process.env.DATA_DIR || '.data', 'database'))
  /** The server's part stands long before the page. */
  const data = buildBackend().then(() => isFirst && run('node .build/backend/firstData.js'))
  const [page] = await Promise.all([run('node tools/buildPage.mjs --pack-later'), data])
  if (!page.isGood) {
    console.error(page.output)
    process.exit(1)
  }
  writeFileSync('.build/mark', mark)
}
await import('../.build/backend/main.js')
// Nobody waits for the smallest form of each file, so one core is enough for that.
if (cluster.isPrimary && !existsSync('.build/packed')) void run('node tools/packPage.mjs', { UV_THREADPOOL_SIZE: '1' })
