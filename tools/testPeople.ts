import { createClient } from '@supabase/supabase-js'
import type { Database } from '~/packages/db/database.types'

/** Mails and tries are counted for each machine. */
export const newMachine = () => `10.${Array.from({ length: 3 }, () => Math.floor(Math.random() * 256)).join('.')}`
const sharedMachine = newMachine()

/** A client of the test backend that nobody has signed in on. */
export function newVisitor(machine = sharedMachine) {
  return createClient<Database>(process.env.TEST_BACKEND!, 'sb_publishable_local', {
    auth: { persistSession: false, autoRefreshToken: false },
    global: { headers: { 'x-forwarded-for': machine } },
  })
}

type SentMessage = {
  subject: string
  text: string
  html: string
  code: string
  link: { label: string; href: string }
  attachments: { name: string; path: string }[]
  calendar?: { method: string; file: string }
  headers?: Record<string, string>
}

/** What was sent to an address, the latest first. */
export async function sentTo(address: string): Promise<SentMessage[]> {
  const path = `${process.env.TEST_BACKEND}/outbox?to=${encodeURIComponent(address)}`
  return (await fetch(path, { headers: { accept: 'application/json' } })).json()
}

/** Signs up a person of their own for a test, and gives back the client on which they are signed in. */
export async function newPerson(name = 'Åse Lund', machine = newMachine()) {
  const client = newVisitor(machine)
  const email = `${crypto.randomUUID()}@people.example`
  const password = 'glaze and fire'
  await client.auth.signInWithOtp({ email, options: { data: { full_name: name } } })
  const [mail] = await sentTo(email)
  const { data } = await client.auth.verifyOtp({ email, token: mail?.code ?? '', type: 'email' })
  if (!data.session) throw new Error('The new person could not sign in')
  await client.auth.updateUser({ password })
  return { client, email, password, session: data.session, userId: data.session.user.id }
}

/** The client of a sample member, by first name. They share the sample workspace with all other tests. */
export async function member(firstName: string) {
  const client = newVisitor()
  const password = process.env.SAMPLE_PASSWORD ?? ''
  const { error } = await client.auth.signInWithPassword({ email: `${firstName}@halden.example`, password })
  if (error) throw error
  return client
}

/** The backend itself, which no row rule holds: for what has to stand before the people of a test act. */
export function backendItself() {
  return createClient<Database>(process.env.TEST_BACKEND!, process.env.TEST_SERVICE_KEY!, {
    auth: { persistSession: false, autoRefreshToken: false },
  })
}

/** Somebody with a role in the console. */
export async function newOperator(role = 'super_admin') {
  const person = await newPerson('Robin')
  await backendItself().from('platform_users').insert({ user_id: person.userId, role }).throwOnError()
  return person
}

/** Makes a workspace for a test, with a new member of each role. */
export async function newTeam<Role extends string>(...roles: Role[]) {
  const backend = backendItself()
  const workspaceId = crypto.randomUUID()
  await backend.from('workspaces').insert({ id: workspaceId, name: 'Test kiln' }).throwOnError()
  const people = await Promise.all(roles.map(async (role) => [role, await newPerson(role)] as const))
  const members = people.map(([role, { userId }]) => ({ workspace_id: workspaceId, user_id: userId, role }))
  await backend.from('memberships').insert(members).throwOnError()
  return { workspaceId, people: Object.fromEntries(people) as Record<Role, Awaited<ReturnType<typeof newPerson>>> }
}

/** What an edge function answers, or the status with which it refuses. */
export async function callFunction(client: ReturnType<typeof newVisitor>, name: string, body: object) {
  const { data, error } = await client.functions.invoke(name, { body })
  return error ? { refused: error.context?.status } : data
}

/**
 * Runs now what waits for a job of `backend/jobs/` and is due by then; what goes wrong there is thrown. Where other tests count on the time
 * of theirs, `about` names an id in the payload of one's own.
 */
export async function runJobs(name: string, until = new Date(), about?: string) {
  const body = { name, until: until.toISOString(), about }
  const { count, problems } = await callFunction(backendItself(), 'run-jobs', body)
  if (problems?.length !== 0) throw new Error(problems?.join('\n') ?? `The job ${name} could not be run`)
  return Number(count)
}

type SignedIn = Pick<Awaited<ReturnType<typeof newPerson>>, 'session'>

/** What `projects-api` answers a person, with its status. To read, the body is the query of the address. */
export async function askProjects({ session }: SignedIn, method: string, body: object | string) {
  const isRead = typeof body === 'string'
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/projects-api${isRead ? body : ''}`, {
    method,
    headers: { authorization: `Bearer ${session.access_token}` },
    body: isRead ? undefined : JSON.stringify(body),
  })
  // Projects have a status of their own.
  return { ...(await answer.json()), status: answer.status }
}
