/*
 * Lets whoever holds a ticket add files to a video project in the name of the person who made it.
 * The holder asks for an upload address, puts the file there and reports it as sent, which records
 * it in video_phone_files and announces it on the channel of the project. The maker can list the
 * files that wait and mark them as taken. Making, listing and taking go by the caller; the other
 * actions go by the ticket, of which the database keeps the hash and the end.
 */
import { createHash, randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { callFor } from '~/backend/server/functions/callFor'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { perMinute } from '~/backend/server/links/openLink'
import { signFile } from '~/backend/server/storage/fileLinks'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'

/** For beginning. What began in time may end, however slow the line is. */
const minutes = 15
const longestUpload = 3600
/** An upload may begin in the last moment of its address, and the server waits two hours for its end. */
const hoursToEnd = 4
const bucket = 'assets'
/**
 * Counted per call.from, and only for the actions that show a ticket, so that trying out tickets
 * is slowed down while an editor's own calls are not.
 */
const tries = perMinute(60)

const line = v.pipe(v.string(), v.minLength(1), v.maxLength(300))
/**
 * The action decides which fields must be there, so the handler can rely on them once it has
 * looked at it. A file may be asked for as video, audio or image: video/webm passes,
 * application/pdf does not.
 */
const body = v.variant('action', [
  v.object({ action: v.literal('make'), project_id: v.pipe(v.string(), v.uuid()) }),
  v.object({ action: v.literal('waiting'), project_id: v.pipe(v.string(), v.uuid()) }),
  v.object({ action: v.literal('taken'), storage_keys: v.array(line) }),
  v.object({ action: v.literal('open'), ticket: line }),
  v.object({
    action: v.literal('file'),
    ticket: line,
    name: line,
    type: v.pipe(v.string(), v.regex(/^(video|audio|image)\/[\w.+-]+$/)),
  }),
  v.object({ action: v.literal('sent'), ticket: line, storage_key: line, name: line, type: line }),
])

/**
 * The table holds this hash in place of the ticket, so a lookup has to hash what it is shown
 * before it compares.
 */
const hashOf = (ticket: string) => createHash('sha256').update(ticket).digest('hex')

/**
 * Asks with the rights of the caller. A project that does not exist and one that may not be
 * changed end in the same 403. A call without a user is refused too, since tickets and waiting
 * files are kept per user.
 */
async function findProject(call: FunctionCall, projectId: string): Promise<{ workspace_id: string }> {
  const [project] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string }>(
      'select workspace_id from video_projects where id = $1 and may_edit_project(id)',
      [projectId],
    ),
  )
  if (!project || !call.userId) throw new FunctionProblem(403, 'You may not change this project')
  return project
}

async function make(call: FunctionCall, projectId: string) {
  const project = await findProject(call, projectId)
  // The ticket itself leaves the server only in this answer. Whoever loses it needs a new one.
  const ticket = randomBytes(24).toString('base64url')
  const [made] = await call.asService(async (sql) => {
    // Tickets stay for some hours past their end, because an upload that began in time is still
    // reported with them. Removed at their end, they would turn that report into a 404.
    await sql.query('delete from video_upload_tickets where expires_at < now() - make_interval(hours => $1)', [
      hoursToEnd,
    ])
    return sql.query<{ id: string; expires_at: string }>(
      `insert into video_upload_tickets (workspace_id, project_id, user_id, ticket_hash, expires_at)
       values ($1, $2, $3, $4, now() + make_interval(mins => $5)) returning id, expires_at`,
      [project.workspace_id, projectId, call.userId, hashOf(ticket), minutes],
    )
  })
  return { ticket, id: made?.id, expires_at: made?.expires_at }
}

type PhoneFile = { storage_key: string; name: string; type: string }

/** What the caller's phone has sent and no editor has taken in, also while none was open. */
async function findWaiting(call: FunctionCall, projectId: string) {
  // This has to come first: the query below runs as the service and filters by project and user
  // without asking for rights.
  await findProject(call, projectId)
  const files = await call.asService((sql) =>
    sql.query<PhoneFile>(
      'select storage_key, name, type from video_phone_files where project_id = $1 and user_id = $2 order by created_at',
      [projectId, call.userId],
    ),
  )
  return { files }
}

/**
 * Runs as the service, so the condition on user_id is what keeps callers to their own rows. Keys
 * of others are passed over without an error, and taken is the number of keys asked for, not of
 * rows removed.
 */
async function forget(call: FunctionCall, keys: string[]) {
  await call.asService((sql) =>
    sql.query('delete from video_phone_files where storage_key = any ($1) and user_id = $2', [keys, call.userId]),
  )
  return { taken: keys.length }
}

type Ticket = { id: string; project_id: string; user_id: string; name: string }

/** Good as long as the person who showed it may change the film. */
async function find(call: FunctionCall, ticket: string, isEnding: boolean): Promise<Ticket> {
  // With isEnding the ticket counts for hoursToEnd longer. One that ended at 12:00 is refused at
  // 13:00 for 'open' and 'file', but still accepted for 'sent' until 16:00. A project in the trash
  // ends its tickets at once.
  const [found] = await call.asService((sql) =>
    sql.query<Ticket>(
      `select t.id, t.project_id, t.user_id, p.name from video_upload_tickets t join video_projects p on p.id = t.project_id
       where t.ticket_hash = $1 and t.expires_at > now() - make_interval(hours => $2) and p.trashed_at is null`,
      [hashOf(ticket), isEnding ? hoursToEnd : 0],
    ),
  )
  if (!found) throw new FunctionProblem(404, 'This code has expired')
  // Asked as the maker of the ticket, not as whoever shows it. The ticket therefore stops working
  // with a 403 once its maker may no longer edit the project.
  await findProject(callFor(found.user_id, call), found.project_id)
  return found
}

/**
 * Every key handed out for a ticket begins like this, which lets 'sent' recognise the files that
 * belong to it.
 */
const folderOf = ({ id, user_id }: Ticket) => `${user_id}/phone-${id}-`

/**
 * Lets a phone send files into a film: whoever may change it gets a ticket, which the phone trades for the address of one
 * file at a time.
 */
export default edgeFunction(async (call) => {
  const wanted = await readBody(call.request, body)
  if (wanted.action === 'make') return make(call, wanted.project_id)
  if (wanted.action === 'waiting') return findWaiting(call, wanted.project_id)
  if (wanted.action === 'taken') return forget(call, wanted.storage_keys)
  if (!tries.take(call.from)) throw new FunctionProblem(429, 'Too many attempts. Wait a minute')
  const ticket = await find(call, wanted.ticket, wanted.action === 'sent')
  if (wanted.action === 'open') return { name: ticket.name }
  if (wanted.action === 'file') {
    // Only the second segment of the key is used; the folder in front of it is replaced by that of
    // the ticket.
    const [, file = ''] = userAssetStorageKey(ticket.user_id, wanted.name).split('/')
    const name = `${folderOf(ticket)}${file}`
    const token = signFile({ bucket, name }, longestUpload, call.backend.secrets, { caller: service, replace: false })
    return { storage_key: name, path: `/storage/v1/object/upload/sign/${bucket}/${name}?token=${token}` }
  }
  const { storage_key, name, type } = wanted
  // The select names no columns, so a match is an empty row, which still counts as true, and no
  // match is undefined.
  const [file] = await call.asService((sql) =>
    sql.query('select from storage.objects where bucket_id = $1 and name = $2', [bucket, storage_key]),
  )
  // The key comes from the request, so it is held against the folder of the ticket. Otherwise a
  // ticket could record any object of the bucket as its file.
  if (!file || !storage_key.startsWith(folderOf(ticket))) throw new FunctionProblem(404, 'The file has not arrived')
  await call.asService((sql) =>
    sql.query(
      `insert into video_phone_files (workspace_id, project_id, user_id, storage_key, name, type)
       select workspace_id, id, $2, $3, $4, $5 from video_projects where id = $1 on conflict do nothing`,
      [ticket.project_id, ticket.user_id, storage_key, name, type],
    ),
  )
  // The next of the files that were chosen together may begin.
  await call.asService((sql) =>
    sql.query(
      'update video_upload_tickets set expires_at = greatest(expires_at, now() + make_interval(mins => $2)) where id = $1',
      [ticket.id, minutes],
    ),
  )
  // The file is recorded before this is sent, so an editor who misses the message still finds it
  // with 'waiting'.
  const payload = { ticket_id: ticket.id, storage_key, name, type }
  call.backend.realtime.send(`video-upload:${ticket.project_id}`, { event: 'file', payload })
  return { name }
})
