import { beforeAll, expect, it } from 'vitest'
import { callAgent, listen } from '~/tools/agentCalls'
import { openAttackedBackend } from '~/tools/attackedBackend'
import { instruct, linkIn } from '~/tools/providerCalls'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'
import { limits } from './limits'

const nowhere = 'http://127.0.0.1:9'
/** Services that this copy pays, and which nobody may reach here. */
const settings = {
  AI_GATEWAY_URL: nowhere,
  BACKGROUND_REMOVAL_URL: nowhere,
  GOOGLE_PLACES_KEY: 'kiln',
  REALTIMEKIT_ACCOUNT: 'kiln',
  REALTIMEKIT_APP: 'kiln',
  REALTIMEKIT_TOKEN: 'kiln',
  REALTIMEKIT_ADDRESS: nowhere,
  TWILIO_ACCOUNT: 'ACLIMIT',
  TWILIO_KEY: 'kiln',
  TWILIO_KEY_SECRET: 'kiln',
  TWILIO_APP: 'AP1',
}

beforeAll(() => {
  const askDatabase = `export default async ({ asService, request }) => {
    const { text, values } = await request.json()
    return { rows: await asService((sql) => sql.query(text, values)) }
  }`
  return openAttackedBackend({ files: { 'functions/ask-database.js': askDatabase }, settings })
})

const database = async (text: string, values: unknown[]) => {
  const { rows } = await callFunction(backendItself(), 'ask-database', { text, values })
  return rows
}

type Team = Awaited<ReturnType<typeof newTeam<'owner'>>>
/** What counts by the day and costs the platform money. */
type Paid = Exclude<Extract<keyof typeof limits, `${string}InDay`>, 'sentInDay' | 'printsInDay' | 'mailsInDay'>

const exhaust = (line: Paid, who: string) => {
  const most: { company?: number; person?: number } = limits[line]
  return database('select internal.spend($1, $2, $3, $3)', [line, who, most.company ?? most.person])
}

/** The words with which a function refuses. */
async function refusalOf({ people, workspaceId }: Team, name: string, body: object): Promise<string> {
  const headers = { 'x-omnar-tenant-id': workspaceId, origin: 'https://kiln.example' }
  const { error } = await people.owner.client.functions.invoke(name, { body, headers })
  const told = error && (await error.context.json())
  return told?.error ?? told?.message ?? 'It was done'
}

const id = () => crypto.randomUUID()

/** For each line somebody comes to a door behind which the platform pays, once the day is used up. Each gives back what they read. */
const doors: Record<Paid, (team: Team) => Promise<string>> = {
  async telephonyInDay(team) {
    const { workspaceId } = team
    await database(`select set_flag_override('telephony', $1, true)`, [workspaceId])
    await exhaust('telephonyInDay', workspaceId)
    const number = { countryCode: 'GB', phoneNumber: '+442079470000' }
    return refusalOf(team, 'telecom-purchase-number', { workspaceId, ...number })
  },
  async textsInDay(team) {
    const number = { p_phone_number: '+4790000001', p_country_code: 'NO' }
    const own = { p_workspace_id: team.workspaceId, ...number }
    const { data: phoneId } = await team.people.owner.client.rpc('add_own_number', own).throwOnError()
    await exhaust('textsInDay', team.workspaceId)
    return refusalOf(team, 'twilio-verify-code', { phoneId })
  },
  async aiInDay(team) {
    await exhaust('aiInDay', team.workspaceId)
    return refusalOf(team, 'ai-proxy', { _action: 'chat', messages: [{ role: 'user', content: 'Hi' }] })
  },
  async agentCallsInDay() {
    const { workspaceId, text } = await callAgent('CA-used-up')
    await exhaust('agentCallsInDay', workspaceId)
    await listen(text).isClosed
    return (await instruct({}, linkIn(text, 'action'))).text
  },
  async answersAloudInDay(team) {
    const siteToken = 'a1'.repeat(16)
    const site = { webchat_site_token: siteToken, webchat_allowed_origins: ['https://kiln.example'] }
    await team.people.owner.client.from('workspaces').update(site).eq('id', team.workspaceId).throwOnError()
    await exhaust('answersAloudInDay', team.workspaceId)
    return refusalOf(team, 'webchat-speech', { workspaceId: team.workspaceId, siteToken, text: 'Hello' })
  },
  async noteTakersInDay(team) {
    const wish = { id: id(), workspace_id: team.workspaceId, meeting_url: 'https://zoom.us/j/77' }
    await exhaust('noteTakersInDay', team.workspaceId)
    await refusalOf(team, 'notetaker-deploy-bot', wish)
    const recordings = team.people.owner.client.from('notetaker_scheduled_recordings').select('failure')
    return String((await recordings.single().throwOnError()).data.failure)
  },
  async webinarsInDay(team) {
    const { workspaceId, people } = team
    const settings = { format: 'webinar', access: 'workspace' }
    const wish = { action: 'create-meeting', workspaceId, title: 'Glazing', settings }
    const { meetingCode: code } = await callFunction(people.owner.client, 'meeting-manager', wish)
    const { token } = await callFunction(people.owner.client, 'meeting-manager', { action: 'join', code })
    await exhaust('webinarsInDay', workspaceId)
    const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/realtimekit-meeting`, {
      method: 'POST',
      headers: { authorization: `Bearer ${token}` },
      body: JSON.stringify({ action: 'start-livestream' }),
    })
    return answer.text()
  },
  async cutOutsInDay(team) {
    const { client, userId } = team.people.owner
    const key = `${userId}/cup.png`
    const head = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 0])
    const { error } = await client.storage.from('assets').upload(key, new Blob([head]), { contentType: 'image/png' })
    expect(error).toBeNull()
    await exhaust('cutOutsInDay', team.workspaceId)
    return refusalOf(team, 'remove-background', { imageUrl: `/storage/v1/object/authenticated/assets/${key}` })
  },
  async filmsInDay({ workspaceId, people }) {
    const { client } = people.owner
    await exhaust('filmsInDay', workspaceId)
    const p_campaign = { id: id(), name: 'Glaze', keywords: ['kiln'], target_platforms: ['Meta'] }
    await client.rpc('create_video_campaign', { p_workspace_id: workspaceId, p_campaign }).throwOnError()
    const failure = async () =>
      (await client.from('video_render_jobs').select('failure').single().throwOnError()).data.failure
    await expect.poll(failure).not.toBeNull()
    return String(await failure())
  },
  async reviewFiguresInDay(team) {
    const own = { workspace_id: team.workspaceId, platform: 'google' }
    await team.people.owner.client
      .from('review_stats')
      .insert({ ...own, place_id: 'kiln' })
      .throwOnError()
    await exhaust('reviewFiguresInDay', team.workspaceId)
    return refusalOf(team, 'review-sync', own)
  },
  async listingsInDay(team) {
    await exhaust('listingsInDay', team.people.owner.userId)
    return refusalOf(team, 'property-listing', { search_key: 'number', search_term: '7-114' })
  },
}

it.each(Object.entries(doors))(
  'has nothing more done at the platform’s cost once "%s" is used up',
  async (_, knock) => {
    // People answer the calls that no agent may.
    expect(await knock(await newTeam('owner'))).toMatch(/today|Rate limit|Wait a minute|<Enqueue/)
  },
)
