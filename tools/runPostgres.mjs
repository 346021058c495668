import { spawn, spawnSync } from 'node:child_process'
import { chownSync, existsSync, mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { freePort } from './freePort.mjs'

const packaged = '/usr/lib/postgresql'

/** Where the programs of an installed PostgreSQL lie, the newest first. */
function findPrograms() {
  const versions = existsSync(packaged) ? readdirSync(packaged).toSorted((a, b) => Number(b) - Number(a)) : []
  const onPath = spawnSync('pg_config', ['--bindir'], { encoding: 'utf8' }).stdout?.trim()
  const folders = [...versions.map((version) => join(packaged, version, 'bin')), onPath]
  return folders.find((folder) => folder && existsSync(join(folder, 'initdb')))
}

/** It refuses to run as root, so that root lends it the account of its own package. */
function account() {
  if (process.getuid?.() !== 0) return {}
  const idOf = (flag) => Number(spawnSync('id', [flag, 'postgres'], { encoding: 'utf8' }).stdout)
  return { uid: idOf('-u'), gid: idOf('-g') }
}

/** Starts a PostgreSQL server with an empty folder for tests; undefined where none is installed. */
export async function runPostgres() {
  const programs = findPrograms()
  const owner = account()
  if (!programs || owner.uid === 0) return undefined
  const folder = mkdtempSync(join(tmpdir(), 'zorvex-postgres-'))
  if (owner.uid) chownSync(folder, owner.uid, owner.gid)
  const options = { ...owner, cwd: folder, stdio: 'ignore' }
  const data = join(folder, 'data')
  const made = [
    '-D',
    data,
    '-U',
    'postgres',
    '--auth=trust',
    '--no-sync',
    '--encoding=UTF8',
    '--locale=C',
    '--lc-ctype=C.UTF-8',
  ]
  spawnSync(join(programs, 'initdb'), made, options)
  const port = await freePort()
  const settings = [
    `port=${port}`,
    'listen_addresses=127.0.0.1',
    `unix_socket_directories=${folder}`,
    'fsync=off',
    'max_connections=400',
  ]
  const server = spawn(join(programs, 'postgres'), ['-D', data, ...settings.flatMap((one) => ['-c', one])], options)
  const ended = new Promise((resolve) => server.once('exit', resolve))
  const isReady = () => spawnSync(join(programs, 'pg_isready'), ['-h', '127.0.0.1', '-p', String(port)]).status === 0
  while (server.exitCode === null && !isReady()) await new Promise((resolve) => setTimeout(resolve, 50))
  return {
    address: `postgres://postgres@127.0.0.1:${port}/postgres`,
    async stop() {
      server.kill('SIGINT')
      await ended
      rmSync(folder, { recursive: true, force: true })
    },
  }
}
