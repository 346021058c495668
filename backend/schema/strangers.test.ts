import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { filesBelow } from '~/backend/server/filesBelow'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { backendItself, newVisitor } from '~/tools/testPeople'

/** Tables whose rows belong to a workspace, as their files say. */
async function workspaceTables(): Promise<string[]> {
  const files = (await filesBelow('backend/schema')).filter((name) => name.endsWith('.sql'))
  const texts = await Promise.all(files.map((name) => readFile(`backend/schema/${name}`, 'utf8')))
  const calls = /^call (?:workspace|part|own|log|closed)_table\('(\w+)'/gm
  return texts.flatMap((text) => Array.from(text.matchAll(calls), ([, name]) => name!))
}

/** Those of the tables in which a client finds rows of the sample workspaces. */
async function tablesWithRows(client: ReturnType<typeof newVisitor>, tables: string[]): Promise<string[]> {
  const workspaces = [halden, sampleId('Halden Shop')]
  const hasRows = async (name: string) => {
    const rows = client
      .from(name as 'memberships')
      .select('workspace_id')
      .in('workspace_id', workspaces)
      .limit(1)
    return (await rows.throwOnError()).data.length > 0
  }
  const filled: string[] = []
  // Nobody may ask for all of them at once.
  for (let at = 0; at < tables.length; at += 100) {
    const some = tables.slice(at, at + 100)
    const found = await Promise.all(some.map(hasRows))
    filled.push(...some.filter((_, index) => found[index]))
  }
  return filled
}

it('shows no row of a workspace to people of another company, or to visitors', async () => {
  const filled = await tablesWithRows(backendItself(), await workspaceTables())
  expect(filled).toContain('user_group_members')
  const stranger = newVisitor()
  const password = process.env.SAMPLE_PASSWORD!
  await stranger.auth.signInWithPassword({ email: 'erik@brevik.example', password })
  expect(await tablesWithRows(stranger, ['workspace_apps', ...filled])).toEqual([])
  expect(await tablesWithRows(newVisitor(), filled)).toEqual([])
})
