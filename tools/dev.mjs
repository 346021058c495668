import { spawn } from 'node:child_process'
import { readdirSync, rmSync, watch } from 'node:fs'
import { resolve } from 'node:path'
import { installPackages } from './install.mjs'
import { checkNames } from './names.mjs'

installPackages()
const { buildBackend } = await import('./buildBackend.mjs')
const { freePort } = await import('./freePort.mjs')

const port = process.env.PORT ?? '4400'
const backendPort = String(await freePort())
const builds = '.build/dev'
/** Code that the open database or the process itself runs on. After all other edits both go on. */
const needsRestart = /^(main\.ts|server[\\/](start|database)[\\/].*\.ts)$/

let count = 0
let server
/** The build that the server was started from: its database opens again from there. */
let startedFrom = 0

/** A server that is just ending may still write there. */
const remove = (folder) => rmSync(folder, { recursive: true, force: true, maxRetries: 10 })

function startBackend(folder) {
  server = spawn(
    process.execPath,
    ['--enable-source-maps', '--import', './tools/endWithParent.mjs', `${folder}/main.js`],
    {
      env: {
        ...process.env,
        NODE_ENV: 'development',
        PORT: backendPort,
        PUBLIC_ADDRESS: process.env.PUBLIC_ADDRESS ?? `http://127.0.0.1:${port}`,
      },
      stdio: ['inherit', 'inherit', 'inherit', 'ipc'],
    },
  )
}

async function stopBackend() {
  // It may have closed the line to us and run on.
  if (!server || server.exitCode !== null || server.signalCode !== null) return
  const ended = new Promise((resolve) => server.once('exit', resolve))
  server.kill()
  await ended
}

/** Each build has a folder of its own, so that the running server can load it beside the former one. */
async function build(restart) {
  const folder = resolve(builds, String(++count))
  try {
    checkNames()
    await buildBackend(folder)
  } catch (error) {
    return console.error(error.message)
  }
  if (restart || !server?.connected) {
    await stopBackend()
    startBackend(folder)
    startedFrom = count
  } else server.send(folder)
  for (const name of readdirSync(builds)) {
    const isUsed = Number(name) > count - 10 || Number(name) === startedFrom
    if (!isUsed) remove(resolve(builds, name))
  }
}

remove(builds)
let work = build(true)

const changed = new Set()
function notice(file) {
  if (!file || !/\.(ts|sql)$/.test(file) || file.endsWith('.test.ts') || file.endsWith('.types.ts')) return
  if (changed.size === 0) {
    // An editor saves several files at once.
    setTimeout(() => {
      const restart = [...changed].some((name) => needsRestart.test(name))
      changed.clear()
      work = work.then(() => build(restart))
    }, 30)
  }
  changed.add(file)
}
watch('backend', { recursive: true }, (_event, file) => notice(file))
watch('packages', { recursive: true }, (_event, file) => notice(file && `packages/${file}`))

const page = spawn('node_modules/.bin/vite', [], {
  env: { ...process.env, PORT: port, BACKEND_ADDRESS: `http://127.0.0.1:${backendPort}` },
  stdio: 'inherit',
})
async function stop() {
  page.kill()
  await stopBackend()
  process.exit(0)
}
process.on('SIGINT', stop)
process.on('SIGTERM', stop)
