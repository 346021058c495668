import { readFile } from 'node:fs/promises'
import type { IncomingMessage } from 'node:http'
import { basename, join } from 'node:path'
import type { Duplex } from 'node:stream'
import { pathToFileURL } from 'node:url'
import { answer } from './server/answer'
import { hashPassword } from './server/auth/passwords'
import type { Backend, Secrets } from './server/backend'
import { applySchema } from './server/database/applySchema'
import type { Database } from './server/database/database'
import { filesBelow } from './server/filesBelow'
import { openRealtime } from './server/realtime/openRealtime'
import { loadSamples } from './server/samples/loadSamples'
import type { Sample } from './server/samples/sample'
import type { Settings } from './server/start/settings'
import { openStoredFiles } from './server/storage/storedFiles'

/** All of the backend except what must not stop when its code changes: the process, the port and the open database. */
export type Application = {
  /** Undefined: the path belongs to the page. */
  answer: (request: Request, from: string) => Promise<Response | undefined>
  upgrade: (request: IncomingMessage, socket: Duplex, head: Buffer) => void
  close: () => void
}

const builtFolder = import.meta.dirname

async function readSamples(): Promise<Map<string, Sample>> {
  const files = (await filesBelow(join(builtFolder, 'sample'))).filter((file) => file.endsWith('.js'))
  const samples = files.map(async (file) => {
    const { default: sample }: { default: Sample } = await import(pathToFileURL(join(builtFolder, 'sample', file)).href)
    return [basename(file, '.js'), sample] as const
  })
  return new Map(await Promise.all(samples))
}

export async function openApplication(database: Database, secrets: Secrets, settings: Settings): Promise<Application> {
  const { address, dataFolder, trustsNetwork } = settings
  const platform = await readFile('backend/server/database/platform.sql', 'utf8')
  await applySchema(database, 'backend/schema', platform)
  await loadSamples(database, await readSamples(), new Date(), () => hashPassword(secrets.samplePassword))
  const files = await openStoredFiles(database, dataFolder)
  const realtime = await openRealtime(database, secrets.signingKey)
  const backend: Backend = { database, secrets, files, realtime, address, trustsNetwork }
  return {
    answer: (request, from) => answer(request, from, backend),
    upgrade: realtime.upgrade,
    close: realtime.close,
  }
}
