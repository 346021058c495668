import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { filesBelow } from '~/backend/server/filesBelow'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { backendItself, newVisitor } from '~/tools/testPeople'

async function tableNames(): Promise<string[]> {
  const files = (await filesBelow('backend/schema')).filter((name) => name.endsWith('.sql'))
  const texts = await Promise.all(files.map((name) => readFile(`backend/schema/${name}`, 'utf8')))
  return texts.flatMap((text) => Array.from(text.matchAll(/create table if not exists (\w+) \(/g), ([, name]) => name!))
}

/** Tables that hold rows of the sample workspaces, as far as the caller can tell. */
async function tablesWithRows(client: ReturnType<typeof newVisitor>): Promise<string[]> {
  const workspaces = [halden, sampleId('Halden Shop')]
  const counted = (await tableNames()).map(async (name) => {
    const rows = client
      .from(name as 'memberships')
      .select('workspace_id')
      .in('workspace_id', workspaces)
      .limit(1)
    return [name, (await rows).data?.length ?? 0] as const
  })
  return (await Promise.all(counted)).filter(([, count]) => count > 0).map(([name]) => name)
}

it('shows no row of a workspace to people of another company, or to visitors', async () => {
  const stranger = newVisitor()
  const password = process.env.SAMPLE_PASSWORD!
  const { error } = await stranger.auth.signInWithPassword({ email: 'erik@brevik.example', password })
  expect(error).toBeNull()
  expect(await tablesWithRows(backendItself())).toContain('user_group_members')
  expect(await tablesWithRows(stranger)).toEqual([])
  expect(await tablesWithRows(newVisitor())).toEqual([])
})
