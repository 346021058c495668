import { readFile } from 'node:fs/promises'
import { callFunction, type newTeam } from './testPeople'

const outside = process.env.OUTSIDE_ADDRESS!
const browser = 'a secret of this browser'

type Team = Awaited<ReturnType<typeof newTeam<'owner'>>>

/** Who signs in to a network has accounts of their own there. */
export const newAccount = () => `${crypto.randomUUID()}@outside.example`

/** Changes how a network treats the accounts of a person. */
export const behave = (account: string, changes: Record<string, number>) =>
  fetch(
    `${outside}/behaviour?${new URLSearchParams({ account, ...Object.fromEntries(Object.entries(changes).map(([name, value]) => [name, String(value)])) })}`,
  )

/** Signs in to a network, and has its accounts found and read. */
export async function connectAds({ workspaceId, people }: Team, platform: string, account: string) {
  const { client } = people.owner
  const service = `${platform}-ads`
  const { authUrl } = await callFunction(client, `${service}-oauth`, { action: 'get-auth-url', workspaceId, browser })
  const back = (await fetch(`${authUrl}&account=${account}&answer=yes`, { redirect: 'manual' })).headers.get(
    'location',
  )!
  const { code, state } = Object.fromEntries(new URL(back).searchParams)
  await callFunction(client, `${service}-oauth`, { action: 'exchange-code', code, state, browser })
  await callFunction(client, `${service}-api`, { action: 'find_accounts', workspace_id: workspaceId })
  const { data } = await client
    .from('hub_ad_platform_accounts')
    .select()
    .eq('platform', platform)
    .order('account_id')
    .throwOnError()
  return data
}

/** A picture in the library of the workspace. */
export async function newPicture({ workspaceId, people }: Team): Promise<string> {
  const { client, userId } = people.owner
  const id = crypto.randomUUID()
  const storageKey = `${workspaceId}/assets/${id}/plate.png`
  const picture = await readFile('app/public/images/editor-cards/photo.png')
  await client.storage.from('assets').upload(storageKey, picture, { contentType: 'image/png' })
  await client
    .from('assets')
    .insert({
      id,
      workspace_id: workspaceId,
      name: 'Plate',
      type: 'image',
      created_by: userId,
      metadata: { storageKey },
    })
    .throwOnError()
  return id
}
