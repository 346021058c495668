import type { Database } from './database'
import { openEmbeddedDatabase } from './embeddedDatabase'
import { openEngine } from './engine'
import { openServerDatabase } from './serverDatabase'

/** An empty database for a test that needs tables of its own, on the server that is tested or else in memory. */
export async function newDatabase(): Promise<Database> {
  const server = process.env.DATABASE_URL
  if (!server) return openEmbeddedDatabase(openEngine)
  const name = `test_${crypto.randomUUID().slice(0, 8)}`
  const owner = await openServerDatabase(server)
  await owner.query(`create database ${name}`)
  await owner.close()
  return openServerDatabase(new URL(name, server).href)
}
