import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'

const codeIn = (folder) =>
  readdirSync(folder, { recursive: true })
    .map((file) => join(folder, file))
    .filter((file) => file.endsWith('.ts'))

const speaksSql = (folder) =>
  codeIn(folder).some((file) => !file.includes('.test.') && /\.(query|script)[(<]/.test(readFileSync(file, 'utf8')))

/** The tests of the backend that a database server could answer in another way than the embedded one. */
export function testsOfSql() {
  const others = ['functions', 'jobs', 'automations'].flatMap((folder) => codeIn(`backend/${folder}`))
  return [
    'backend/server/',
    'backend/schema/',
    ...others.filter((file) => file.endsWith('.test.ts') && speaksSql(dirname(file))),
  ]
}
