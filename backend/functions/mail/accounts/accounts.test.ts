import { expect, it, vi } from 'vitest'
import { backendItself, callFunction, newTeam, sentTo } from '~/tools/testPeople'

const outside = process.env.OUTSIDE_ADDRESS!
const browser = 'a secret of this browser'
type Team = Awaited<ReturnType<typeof newTeam<'owner' | 'editor'>>>

const begin = ({ workspaceId, people }: Team, service: string, who: 'owner' | 'editor' = 'owner') =>
  callFunction(people[who].client, `${service}-oauth`, { action: 'get-auth-url', workspaceId, browser })

/** Connects an account at a provider, and gives back its address. */
async function connect(team: Team, service: string) {
  const address = `${crypto.randomUUID()}@outside.example`
  const { authUrl } = await begin(team, service)
  const answer = await fetch(`${authUrl}&account=${address}&answer=yes`, { redirect: 'manual' })
  const { searchParams } = new URL(answer.headers.get('location')!)
  const [code, state] = [searchParams.get('code'), searchParams.get('state')]
  const sent = { action: 'exchange-code', code, state, browser }
  await callFunction(team.people.owner.client, `${service}-oauth`, sent)
  return address
}

const accountOf = async ({ people }: Team, who: 'owner' | 'editor' = 'owner') =>
  (await people[who].client.from('mail_email_accounts').select('*').throwOnError()).data[0]
const mailedFrom = async (account: string) =>
  (await (await fetch(`${outside}/behaviour?account=${account}`)).json()).mailed as string | undefined

it('brings in the mail of an outside account, goes on with what changes, and keeps it to its owner', async () => {
  const team = await newTeam('owner', 'editor')
  const { client } = team.people.owner
  // The company sorts its own mail only.
  const rule = { id: crypto.randomUUID(), workspace_id: team.workspaceId, action: 'archive' }
  await client.from('mail_action_rules').insert(rule).throwOnError()
  const address = await connect(team, 'microsoft-mail')
  await vi.waitFor(async () => expect(await accountOf(team)).toMatchObject({ sync_status: 'synced' }), 15_000)
  const account = await accountOf(team)
  expect(account).toMatchObject({ email_address: address, unread_mails: 1 })
  const mails = async (who = client) =>
    (await who.from('mail_messages').select('*, mail_attachments(name)').order('received_at').throwOnError()).data
  const [question, answer] = await mails()
  expect((await client.rpc('apply_mail_rule', { p_id: rule.id }).throwOnError()).data).toEqual([])
  expect(question).toMatchObject({
    folder: 'inbox',
    is_read: true,
    wants_reply: false,
    received_at: '2026-01-05T09:00:00+00:00',
  })
  expect(answer).toMatchObject({ thread_id: question?.thread_id, mail_attachments: [{ name: 'Cones.txt' }] })

  const again = { workspaceId: team.workspaceId, accountId: account?.id }
  await callFunction(client, 'microsoft-mail-sync', again)
  await vi.waitFor(async () => expect(await mails()).toHaveLength(3), 15_000)
  await vi.waitFor(
    async () => expect((await mails())[1]).toMatchObject({ subject: 'Salt glaze', is_read: true }),
    15_000,
  )
  expect(await callFunction(team.people.editor.client, 'microsoft-mail-sync', again)).toEqual({ refused: 404 })
  expect(await mails(team.people.editor.client)).toEqual([])
  expect((await team.people.editor.client.from('mail_mailboxes').select('id')).data).toEqual([])
})

it.each(['microsoft-mail', 'google-mail'])(
  'sends by the provider of the account, %s, and ends with it',
  async (service) => {
    const team = await newTeam('owner', 'editor')
    const address = await connect(team, service)
    const { client } = team.people.owner
    const account = await accountOf(team)
    const to = `${crypto.randomUUID()}@nordhem.example`
    const mail = { workspaceId: team.workspaceId, mailboxId: account?.mailbox_id, to: [to], subject: 'Cobalt' }
    const send = () =>
      callFunction(client, 'mail-send', { ...mail, requestId: crypto.randomUUID(), bodyHtml: '<p>Blue</p>' })
    const { id } = await send()
    await vi.waitFor(async () => expect(await mailedFrom(address)).toContain(`To: ${to}`), 15_000)
    await vi.waitFor(async () => {
      const { data } = await client.from('mail_messages').select('delivery_status').eq('id', id).single()
      expect(data).toEqual({ delivery_status: 'delivered' })
    }, 15_000)
    expect(await sentTo(to)).toEqual([])

    await callFunction(client, `${service}-oauth`, { action: 'disconnect', workspaceId: team.workspaceId })
    expect(await accountOf(team)).toBeUndefined()
    expect(await send()).toEqual({ refused: 403 })

    // Administrators hear nothing of what people have elsewhere.
    const { workspaceId } = team
    const ask = (action: string, data = {}) => callFunction(client, 'mail-admin', { action, workspaceId, data })
    await backendItself().from('mail_messages').update({ folder: 'failed' }).eq('id', id).throwOnError()
    expect(await ask('read_overview')).toEqual({ overview: { mailboxes: [], undelivered: [], unread: [] } })
    await ask('delete_mailbox', { mailboxId: account?.mailbox_id })
    expect((await client.from('mail_audit_log').select('action').throwOnError()).data).toEqual([])
  },
)

it('sends mail for the address of an outside account away, and never into its mailbox only', async () => {
  const team = await newTeam('owner', 'editor')
  const address = await connect(team, 'google-mail')
  const own = { id: crypto.randomUUID(), email_address: `${crypto.randomUUID()}@kiln.example`, mailbox_type: 'shared' }
  await backendItself()
    .from('mail_mailboxes')
    .insert({ ...own, workspace_id: team.workspaceId })
    .throwOnError()
  const mail = { workspaceId: team.workspaceId, mailboxId: own.id, to: [address], subject: 'Away', bodyHtml: '' }
  await callFunction(team.people.owner.client, 'mail-send', { ...mail, requestId: crypto.randomUUID() })
  expect(await sentTo(address)).toMatchObject([{ subject: 'Away' }])
})

it('lets nobody connect an account where that is switched off, or without the right', async () => {
  const team = await newTeam('owner', 'editor')
  expect(await begin(team, 'microsoft-mail', 'editor')).toEqual({ refused: 403 })
  const settings = { allow_external_email_accounts: false }
  await backendItself().from('workspaces').update({ settings }).eq('id', team.workspaceId).throwOnError()
  expect(await begin(team, 'microsoft-mail')).toEqual({ refused: 403 })
})
