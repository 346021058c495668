import { spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()
const { watch } = await import('rolldown')
const { backendBundle } = await import('./buildBackend.mjs')
const { freePort } = await import('./freePort.mjs')

const port = process.env.PORT ?? '4400'
const backendPort = String(await freePort())
const backendAddress = `http://127.0.0.1:${backendPort}`
let server

function startBackend() {
  server = spawn(process.execPath, ['--enable-source-maps', '.build/backend/main.js'], {
    env: { ...process.env, PORT: backendPort, PUBLIC_ADDRESS: `http://127.0.0.1:${port}` },
    stdio: 'inherit',
  })
}

async function restartBackend() {
  if (server && server.exitCode === null) {
    const ended = new Promise((resolve) => server.once('exit', resolve))
    server.kill()
    await ended
  }
  startBackend()
}

watch(backendBundle()).on('event', (event) => {
  if (event.code === 'END') void restartBackend()
  if (event.code === 'ERROR') console.error(event.error)
})

const page = spawn('node_modules/.bin/vite', [], {
  env: { ...process.env, PORT: port, BACKEND_ADDRESS: backendAddress },
  stdio: 'inherit',
})
const stop = () => {
  page.kill()
  server?.kill()
  process.exit(0)
}
process.on('SIGINT', stop)
process.on('SIGTERM', stop)
