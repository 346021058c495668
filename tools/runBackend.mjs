import { spawn } from 'node:child_process'
import { createHmac } from 'node:crypto'
import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { freePort } from './freePort.mjs'

/** Password of every sample account in tests. */
export const samplePassword = 'kiln-for-tests'

/** A token for the backend's own rights, which tests prepare workspaces with. */
async function serviceKey(folder) {
  const { signingKey } = JSON.parse(await readFile(join(folder, 'secrets.json'), 'utf8'))
  const claims = { role: 'service_role', exp: Math.floor(Date.now() / 1000) + 86_400 }
  const text = [{ alg: 'HS256', typ: 'JWT' }, claims]
    .map((part) => Buffer.from(JSON.stringify(part)).toString('base64url'))
    .join('.')
  return `${text}.${createHmac('sha256', signingKey).update(text).digest('base64url')}`
}

/** Starts the built backend on a free port with an empty data folder, and takes both away at the end. */
export async function runBackend() {
  const folder = await mkdtemp(join(tmpdir(), 'zorvex-'))
  const address = `http://127.0.0.1:${await freePort()}`
  const server = spawn(process.execPath, ['.build/backend/main.js'], {
    env: { ...process.env, PORT: new URL(address).port, DATA_DIR: folder, SAMPLE_PASSWORD: samplePassword },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  await new Promise((resolve, reject) => {
    server.stdout.on('data', (text) => String(text).includes('Sign in as') && resolve())
    server.once('exit', (code) => reject(new Error(`The backend ended at its start with code ${code}`)))
  })
  return {
    address,
    serviceKey: await serviceKey(folder),
    async stop() {
      server.removeAllListeners('exit')
      const ended = new Promise((resolve) => server.once('exit', resolve))
      server.kill()
      await ended
      await rm(folder, { recursive: true, force: true })
    },
  }
}
