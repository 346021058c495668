import { createHash } from 'node:crypto'
import { existsSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

const sources = [
  'app',
  'packages',
  'shared',
  'modules',
  'locales',
  'backend',
  'tools',
  'package-lock.json',
  'vite.config.ts',
  '.env',
]

function filesOf(path) {
  if (statSync(path).isFile()) return [path]
  return readdirSync(path, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name))
}

/** The build itself writes them. */
const written = ['packages/db/database.types.ts', 'packages/db/functions.types.ts']

/** Changes whenever a source or a build setting changes. */
export function sourceMark() {
  const hash = createHash('sha256')
  for (const file of sources.filter(existsSync).flatMap(filesOf).toSorted()) {
    if (written.includes(file)) continue
    const { size, mtimeMs } = statSync(file)
    hash.update(`${file}:${size}:${mtimeMs};`)
  }
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_'))
  return hash.update(JSON.stringify(settings)).digest('hex')
}
