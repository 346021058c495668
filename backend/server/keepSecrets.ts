import { randomBytes } from 'node:crypto'
import { existsSync } from 'node:fs'
import { link, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Secrets } from './backend'

/** Three short groups that are easy to type: `kiln-4f2a-9c1e` says nothing about any account. */
function samplePassword(): string {
  return `kiln-${randomBytes(2).toString('hex')}-${randomBytes(2).toString('hex')}`
}

const cost =
  'everybody signs in again, links to files and in mail end, other services have to be connected again, and the sample people keep their former password'

const isWhole = (secrets: Partial<Secrets> | null) => Boolean(secrets?.signingKey && secrets.samplePassword)

function readSecrets(text: string, path: string): Secrets {
  try {
    const secrets = JSON.parse(text)
    if (isWhole(secrets)) return secrets
  } catch {
    // Said below.
  }
  throw new Error(`${path} is damaged. Put a copy of it back. If there is none, delete it: then ${cost}.`)
}

/** The secrets of this data folder, made when it has none. */
export async function keepSecrets(folder: string): Promise<Secrets> {
  const path = join(folder, 'secrets.json')
  const stored = await readFile(path, 'utf8').catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'ENOENT') throw error
  })
  if (stored !== undefined) return readSecrets(stored, path)
  const isSecond = existsSync(join(folder, 'files'))
  if (isSecond) {
    console.warn(`${path} was lost, and a new one is made: ${cost}. If you have a copy, stop Zorvex and put it back.`)
  }
  const secrets: Secrets = {
    isSecond,
    signingKey: randomBytes(32).toString('hex'),
    samplePassword: process.env.SAMPLE_PASSWORD ?? samplePassword(),
  }
  // Whole or not at all: half a file would keep every later start from reading it. Of two servers that start here for the
  // first time the quicker one decides.
  const draft = `${path}.${process.pid}`
  await writeFile(draft, JSON.stringify(secrets), { mode: 0o600 })
  const isFirst = await link(draft, path).then(
    () => true,
    (error: NodeJS.ErrnoException) => {
      if (error.code !== 'EEXIST') throw error
      return false
    },
  )
  await rm(draft)
  return isFirst ? secrets : readSecrets(await readFile(path, 'utf8'), path)
}
