import {
  existsSync,
  mkdirSync,
  readdirSync,
  realpathSync,
  renameSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { join, resolve } from 'node:path'
import { checkNames } from './names.mjs'
import { run } from './run.mjs'
import { sourceMark } from './sourceMark.mjs'

const home = '.build/releases'

function isRunning(pid) {
  try {
    process.kill(Number(pid), 0)
    return true
  } catch (error) {
    return error.code === 'EPERM'
  }
}

const namesIn = (folder) => (existsSync(folder) ? readdirSync(folder) : [])

/** Each state of the sources has a folder of its own: a server that runs keeps the pages and functions that it started with. */
const releaseFolder = () => join(home, sourceMark().slice(0, 16))

/** The releases that a server runs from. One that is still being made has its builder at the end of its name. */
export const usedReleases = () =>
  namesIn(home)
    .filter((name) => isRunning(name.split('-draft-')[1]) || namesIn(join(home, name, 'servers')).some(isRunning))
    .map((name) => join(home, name))

/** Who runs from a folder keeps it. */
function noteServer(folder) {
  mkdirSync(join(folder, 'servers'), { recursive: true })
  writeFileSync(join(folder, 'servers', String(process.pid)), '')
}

/** Lets `fill` fill a folder, and puts it in place once it is whole. */
async function make(folder, fill) {
  const draft = `${folder}-draft-${process.pid}`
  try {
    await fill(draft)
    noteServer(draft)
    // Somebody else may have been faster.
    if (!existsSync(folder)) renameSync(draft, folder)
  } finally {
    rmSync(draft, { recursive: true, force: true })
  }
  return folder
}

/** `.build/app` is the latest page, for all that looks into it. */
function linkPage(page) {
  const link = '.build/app'
  if (existsSync(link) && realpathSync(link) === realpathSync(page)) return
  rmSync(link, { recursive: true, force: true })
  symlinkSync(page, link, 'junction')
}

/** What `npm start` serves, built unless it is there. `whileBuilding` gets the server's part, which stands long before the page. */
export async function buildRelease({ packsLater = false, whileBuilding = async () => {} } = {}) {
  const folder = releaseFolder()
  if (!existsSync(folder)) {
    checkNames()
    console.log('Building…')
    const { buildBackend } = await import('./buildBackend.mjs')
    await make(folder, async (draft) => {
      const backend = buildBackend(`${draft}/backend`).then(() => whileBuilding(`${draft}/backend`))
      const page = run(`node tools/buildPage.mjs ${draft}/app${packsLater ? ' --pack-later' : ''}`)
      const [{ isGood, output }] = await Promise.all([page, backend])
      if (!isGood) throw new Error(output)
    })
  }
  linkPage(resolve(folder, 'app'))
  return folder
}

/** Runs a program of the server's part, which alone is built for it. */
export async function runProgram(name) {
  const whole = releaseFolder()
  const folder = existsSync(whole) ? whole : `${whole}-programs`
  if (!existsSync(folder)) {
    const { buildBackend } = await import('./buildBackend.mjs')
    await make(folder, (draft) => buildBackend(`${draft}/backend`))
  }
  runFrom(folder)
  await import(`../${folder}/backend/${name}.js`)
}

/** Notes that this process runs from a release, and takes away those that nobody needs any more. */
export function runFrom(folder) {
  noteServer(folder)
  const used = usedReleases()
  for (const name of namesIn(home)) {
    if (!used.includes(join(home, name))) rmSync(join(home, name), { recursive: true, force: true })
  }
}
