import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import type { Settings } from './settings'

/**
 * `local` is where it answers on this machine. `folder` is the inode: a lock that came along with a copy of the folder holds
 * nothing there.
 */
type Owner = { process: number; address: string; local?: string; folder?: number }

const lockOf = (folder: string) => join(folder, 'server.lock')

const codeOf = (error: unknown) => (error instanceof Error && 'code' in error ? error.code : undefined)

/** Whether the process that took the lock at `since` still runs. Its number may belong to another one by now. */
function isRunning(owner: number, since: Date): boolean {
  if (owner === process.pid) return false
  try {
    process.kill(owner, 0)
  } catch (error) {
    if (codeOf(error) !== 'EPERM') return false
  }
  const { stdout } = spawnSync('ps', ['-o', 'stat=,etime=', '-p', String(owner)], { encoding: 'utf8' })
  const [, state, days = 0, hours = 0, minutes, seconds] =
    /(\S+)\s+(?:(\d+)-)?(?:(\d+):)?(\d+):(\d+)/.exec(stdout ?? '') ?? []
  if (!state) return true
  const age = ((Number(days) * 24 + Number(hours)) * 60 + Number(minutes)) * 60 + Number(seconds)
  return !state.startsWith('Z') && Date.now() - age * 1000 < since.getTime() + 2000
}

/** Takes away a lock whose owner is gone, unless another server that starts now was faster. */
function removeOldLock(path: string, text: string): void {
  const aside = `${path}.${process.pid}`
  renameSync(path, aside)
  if (readFileSync(aside, 'utf8') === text) rmSync(aside)
  else renameSync(aside, path)
}

const isHeld = ({ process, folder: locked }: Owner, folder: string) =>
  (locked ?? statSync(folder).ino) === statSync(folder).ino && isRunning(process, statSync(lockOf(folder)).mtime)

/** Where the server that works with this folder answers. */
export function serverAt(folder: string): string | undefined {
  if (!existsSync(lockOf(folder))) return undefined
  const owner: Owner = JSON.parse(readFileSync(lockOf(folder), 'utf8') || '{}')
  return isHeld(owner, folder) ? (owner.local ?? owner.address) : undefined
}

/**
 * Two servers on one data folder would lose rows: the second one is refused, after a moment in which a server that was
 * just stopped may end. Gives back the key.
 */
export async function lockFolder(
  folder: string,
  { address, local }: Pick<Settings, 'address' | 'local'>,
): Promise<() => void> {
  const path = lockOf(folder)
  const self: Owner = { process: process.pid, address, local, folder: statSync(folder).ino }
  const mine = JSON.stringify(self)
  for (let tries = 0; ; tries++) {
    try {
      writeFileSync(path, mine, { flag: 'wx' })
      return () => rmSync(path, { force: true })
    } catch (error) {
      if (codeOf(error) !== 'EEXIST') throw error
    }
    try {
      const text = readFileSync(path, 'utf8')
      const owner: Owner = JSON.parse(text || '{}')
      if (!isHeld(owner, folder)) removeOldLock(path, text)
      else if (tries < 10) await setTimeout(200)
      else
        throw new Error(`Zorvex already runs at ${owner.address} with the data in ${folder}. Stop it, or set DATA_DIR.`)
    } catch (error) {
      // Its owner has just taken it away.
      if (codeOf(error) !== 'ENOENT') throw error
    }
  }
}
