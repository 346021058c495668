import { join } from 'node:path'
import { openJobHelper } from './server/aside/openHelpers'
import { signToken } from './server/auth/tokens'
import type { AutomationApp } from './server/automations/automationApp'
import type { Backend, Secrets } from './server/backend'
import { openServerDatabase } from './server/database/serverDatabase'
import type { OutsideService } from './server/connections/outsideService'
import { openJobs } from './server/jobs/openJobs'
import { keepSecrets } from './server/keepSecrets'
import { followPlatformKeys } from './server/platformKeys/followPlatformKeys'
import { readBuiltFiles } from './server/readBuiltFiles'
import type { Realtime } from './server/realtime/openRealtime'
import { readSettings } from './server/start/settings'
import { openStoredFiles } from './server/storage/storedFiles'
import { findWorkersIn } from './server/workAside'

/** The pages are connected to the server, which hands on what a worker sends. */
function realtimeAt(address: string, { signingKey }: Secrets): Realtime {
  const authorize = () => {
    const exp = Math.floor(Date.now() / 1000) + 60
    return { authorization: `Bearer ${signToken({ role: 'service_role', exp }, signingKey)}` }
  }
  return {
    send(channel, { event, payload }) {
      const body = JSON.stringify({ messages: [{ topic: channel, event, payload }] })
      fetch(`${address}/realtime/v1/api/broadcast`, { method: 'POST', headers: authorize(), body }).catch(() =>
        console.error(`[jobs] Nobody hears of ${event}: the server does not answer at ${address}`),
      )
    },
    countHearers: () => 0,
    async present(channel) {
      const answer = await fetch(`${address}/realtime/v1/api/present/${encodeURIComponent(channel)}`, {
        headers: authorize(),
      })
      if (!answer.ok) throw new Error(`The server does not say who is there: ${answer.status}`)
      return (await answer.json()) as string[]
    },
    hear: () => () => {},
    upgrade: (_, socket) => socket.end(),
    close: () => {},
  }
}

/** Runs jobs on a database server and serves no pages. Any number of workers may share the work. */
async function work(): Promise<void> {
  const { databaseAddress, dataFolder, address, trustsNetwork } = readSettings(process.env)
  findWorkersIn(import.meta.dirname)
  if (!databaseAddress) throw new Error('Set DATABASE_URL. With the embedded database the server runs its jobs itself.')
  const database = await openServerDatabase(databaseAddress)
  const secrets = await keepSecrets(dataFolder)
  const files = await database.alone(() => openStoredFiles(database, dataFolder))
  const realtime = realtimeAt(address, secrets)
  const folder = import.meta.dirname
  const services = await readBuiltFiles<OutsideService>(join(folder, 'connections'))
  const automations = await readBuiltFiles<AutomationApp>(join(folder, 'automations'))
  const given = { secrets, address, trustsNetwork }
  const backend: Backend = { ...given, database, files, realtime, services, automations, jobs: new Map() }
  await followPlatformKeys(backend)
  const { jobs, run } = await openJobHelper(backend, { ...given, folder, dataFolder, isShared: true })
  const { close, giveBack } = await openJobs(jobs, backend, run)
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => {
      close()
      void giveBack().finally(() => process.exit(0))
    })
  }
  console.log(`Runs ${jobs.size} kinds of jobs.`)
}

await work().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
})
