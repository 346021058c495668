import { randomBytes } from 'node:crypto'
import { readFile, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Secrets } from './backend'

/** Three short groups that are easy to type: `kiln-4f2a-9c1e` says nothing about any account. */
function samplePassword(): string {
  return `kiln-${randomBytes(2).toString('hex')}-${randomBytes(2).toString('hex')}`
}

/** The secrets of this data folder, made when it has none. */
export async function keepSecrets(folder: string): Promise<Secrets> {
  const path = join(folder, 'secrets.json')
  const stored = await readFile(path, 'utf8').catch(() => undefined)
  if (stored) return JSON.parse(stored)
  const secrets = {
    signingKey: randomBytes(32).toString('hex'),
    samplePassword: process.env.SAMPLE_PASSWORD ?? samplePassword(),
  }
  // Whole or not at all: half a file would keep every later start from reading it.
  await writeFile(`${path}.new`, JSON.stringify(secrets), { mode: 0o600 })
  await rename(`${path}.new`, path)
  return secrets
}
