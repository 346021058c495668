import { createHmac } from 'node:crypto'
import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { runOutsideServices } from './outside/outsideServices.mjs'
import { copyPreparedData } from './preparedData.mjs'
import { startBackend } from './startBackend.mjs'

/** A token for the backend's own rights, which tests prepare workspaces with. */
async function serviceKey(folder) {
  const { signingKey } = JSON.parse(await readFile(join(folder, 'secrets.json'), 'utf8'))
  const claims = { role: 'service_role', exp: Math.floor(Date.now() / 1000) + 86_400 }
  const text = [{ alg: 'HS256', typ: 'JWT' }, claims]
    .map((part) => Buffer.from(JSON.stringify(part)).toString('base64url'))
    .join('.')
  return `${text}.${createHmac('sha256', signingKey).update(text).digest('base64url')}`
}

/** Starts a backend with the sample workspace in a data folder of its own, and takes both away at the end. */
export async function runBackend(script) {
  const folder = await mkdtemp(join(tmpdir(), 'zorvex-'))
  // A database server holds the rows itself.
  if (!process.env.DATABASE_URL) await copyPreparedData(folder)
  const outside = await runOutsideServices()
  Object.assign(process.env, outside.settings)
  const backend = await startBackend(folder, script)
  return {
    address: backend.address,
    serviceKey: await serviceKey(folder),
    async stop() {
      await backend.stop()
      outside.stop()
      await rm(folder, { recursive: true, force: true })
    },
  }
}
