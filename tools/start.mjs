import cluster from 'node:cluster'
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { installPackages } from './install.mjs'
import { buildRelease, runFrom } from './releases.mjs'
import { run } from './run.mjs'

async function build() {
  installPackages()
  const isFirst = !process.env.DATABASE_URL && !existsSync(join(process.env.DATA_DIR || '.data', 'database'))
  const whileBuilding = async (folder) => isFirst && run(`node ${folder}/firstData.js`)
  return buildRelease({ packsLater: true, whileBuilding })
}

if (cluster.isPrimary) {
  // Of several processes the others run from the same release, also one that takes the place of another much later.
  process.env.RELEASE_FOLDER = await build().catch((error) => {
    console.error(error.message)
    process.exit(1)
  })
  runFrom(process.env.RELEASE_FOLDER)
}
const folder = process.env.RELEASE_FOLDER
await import(`../${folder}/backend/main.js`)
// Nobody waits for the smallest form of each file, so one core is enough for that.
if (cluster.isPrimary && !existsSync(join(folder, 'packed')))
  void run(`node tools/packPage.mjs ${folder}/app`, { UV_THREADPOOL_SIZE: '1' })
