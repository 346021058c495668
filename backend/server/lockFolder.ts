import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

function isRunning(process_: number): boolean {
  try {
    process.kill(process_, 0)
    return true
  } catch (error) {
    return error instanceof Error && 'code' in error && error.code === 'EPERM'
  }
}

/** Two servers on one data folder would lose rows: the second one is refused. Gives back the key. */
export function lockFolder(folder: string): () => void {
  const path = join(folder, 'server.lock')
  const take = () => writeFileSync(path, String(process.pid), { flag: 'wx' })
  try {
    take()
  } catch {
    const owner = Number(readFileSync(path, 'utf8'))
    if (owner !== process.pid && isRunning(owner)) {
      throw new Error(`Another Zorvex server (process ${owner}) already uses ${folder}. Stop it, or set DATA_DIR.`)
    }
    rmSync(path, { force: true })
    take()
  }
  return () => rmSync(path, { force: true })
}
