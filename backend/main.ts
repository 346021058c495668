import { mkdirSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import { basename, join, resolve } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import { answer } from './server/answer'
import { answerPage } from './server/answerPage'
import { hashPassword } from './server/auth/passwords'
import type { Backend } from './server/backend'
import { applySchema } from './server/database/applySchema'
import { openEmbeddedDatabase } from './server/database/embeddedDatabase'
import { openServerDatabase } from './server/database/serverDatabase'
import { filesBelow } from './server/filesBelow'
import { keepSecrets } from './server/keepSecrets'
import { lockFolder } from './server/lockFolder'
import { loadSamples } from './server/samples/loadSamples'
import { openRealtime } from './server/realtime/openRealtime'
import type { Sample } from './server/samples/sample'
import { openStoredFiles } from './server/storage/storedFiles'

const settings = {
  port: Number(process.env.PORT ?? 4400),
  host: process.env.HOST ?? '127.0.0.1',
  dataFolder: resolve(process.env.DATA_DIR ?? '.data'),
  databaseAddress: process.env.DATABASE_URL,
  publicAddress: process.env.PUBLIC_ADDRESS,
  trustsNetwork: process.env.TRUST_NETWORK === 'yes',
}
const builtFolder = import.meta.dirname

async function readSamples(): Promise<Map<string, Sample>> {
  const files = (await filesBelow(join(builtFolder, 'sample'))).filter((file) => file.endsWith('.js'))
  const samples = files.map(async (file) => {
    const { default: sample }: { default: Sample } = await import(join(builtFolder, 'sample', file))
    return [basename(file, '.js'), sample] as const
  })
  return new Map(await Promise.all(samples))
}

async function start(): Promise<void> {
  mkdirSync(settings.dataFolder, { recursive: true })
  const unlock = lockFolder(settings.dataFolder)
  process.on('exit', unlock)
  const secrets = await keepSecrets(settings.dataFolder)
  const database = settings.databaseAddress
    ? await openServerDatabase(settings.databaseAddress)
    : await openEmbeddedDatabase(join(settings.dataFolder, 'database'))
  const platform = await readFile('backend/server/database/platform.sql', 'utf8')
  await applySchema(database, 'backend/schema', platform)
  await loadSamples(database, await readSamples(), new Date(), () => hashPassword(secrets.samplePassword))

  const { trustsNetwork } = settings
  const name = settings.host === '0.0.0.0' ? '127.0.0.1' : settings.host
  const address = settings.publicAddress ?? `http://${name}:${settings.port}`
  const files = await openStoredFiles(database, settings.dataFolder)
  const realtime = await openRealtime(database, secrets.signingKey)
  const backend: Backend = { database, secrets, files, realtime, address, trustsNetwork }
  const listener = getRequestListener(async (request, { incoming }) => {
    const from = incoming.socket.remoteAddress ?? ''
    return (await answer(request, from, backend)) ?? answerPage(request, join(builtFolder, '../app'))
  })
  const server = createServer(listener)
  server.on('upgrade', realtime.upgrade)
  server.listen(settings.port, settings.host, () => {
    console.log(`\n  Zorvex is at ${address}`)
    console.log(`  Sign in as maya@halden.example with ${secrets.samplePassword}\n`)
  })
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.on(signal, () => void database.close().finally(() => process.exit(0)))
  }
}

start().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
})
