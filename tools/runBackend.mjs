import { createHmac } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { runOutsideServices } from './outside/outsideServices.mjs'
import { ownData, prepareAll } from './ownData.mjs'
import { startBackend } from './startBackend.mjs'

/** A token for the backend's own rights, which tests prepare workspaces with. */
export async function serviceKey(folder) {
  const { signingKey } = JSON.parse(await readFile(join(folder, 'secrets.json'), 'utf8'))
  const claims = { role: 'service_role', exp: Math.floor(Date.now() / 1000) + 86_400 }
  const text = [{ alg: 'HS256', typ: 'JWT' }, claims]
    .map((part) => Buffer.from(JSON.stringify(part)).toString('base64url'))
    .join('.')
  return `${text}.${createHmac('sha256', signingKey).update(text).digest('base64url')}`
}

/** Starts one with data of its own, and takes both away at the end. */
async function runCopy(script) {
  const { folder, settings, remove } = await ownData()
  const backend = await startBackend(folder, script, settings)
  // Some tests look into its database themselves.
  Object.assign(process.env, settings)
  return {
    address: backend.address,
    mailPort: backend.mailPort,
    serviceKey: await serviceKey(folder),
    async stop() {
      await backend.stop()
      await remove()
    },
  }
}

/** Starts so many backends, with the outside services that they share. One key opens all of them. */
export async function runBackends(count, script) {
  const outside = await runOutsideServices()
  Object.assign(process.env, outside.settings)
  const forget = await prepareAll()
  const backends = await Promise.all(Array.from({ length: count }, () => runCopy(script)))
  return {
    places: backends.map(({ address, mailPort }) => ({ address, mailPort })),
    serviceKey: backends[0].serviceKey,
    async stop() {
      await Promise.all(backends.map((backend) => backend.stop()))
      await forget()
      outside.stop()
    },
  }
}

export async function runBackend(script) {
  const { places, ...backend } = await runBackends(1, script)
  return { ...backend, ...places[0] }
}
