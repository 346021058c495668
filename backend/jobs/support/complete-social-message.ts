/*
 * Completes a message from a social platform after it has been recorded. The channel gives the
 * platform and the access key; with these the job downloads the files and asks for the writer's
 * name. All requests to the outside come first, and only then does one finishing step record the
 * files and update the ticket and its history. If the channel, the message or the key is missing,
 * nothing is fetched.
 */
import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { fetchOutsideFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { keyOfChannel, mediaUrl, platforms, type PlatformName } from '~/backend/functions/support/social/platforms'
import { readKey } from '~/backend/server/connections/keptKeys'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { job } from '~/backend/server/jobs/job'
import { saveObject } from '~/backend/server/storage/storedObject'
import { storedDetails } from '~/backend/server/storage/upload'

/**
 * A file comes with an id, which the platform has to resolve into an address, or with a url that
 * can be fetched as it is. One with neither is skipped.
 */
const payload = v.object({
  channel_id: v.string(),
  ticket_id: v.string(),
  message_id: v.string(),
  files: v.array(v.object({ id: v.optional(v.string()), url: v.optional(v.string()), name: v.optional(v.string()) })),
})

const mostBytes = 40 * 1024 * 1024
/**
 * Endings for types whose second half would not do as one: 'image/jpeg' becomes 'jpg', while
 * 'image/png' needs no entry and gives 'png'.
 */
const endings: Record<string, string> = { 'image/jpeg': 'jpg', 'audio/ogg': 'ogg', 'video/mp4': 'mp4' }

type Channel = { workspace_id: string; platform: PlatformName; sender_id: string }

/** Fetches what a message of a customer only names: the pictures and files in it, and who its writer is. */
export default job(payload, async ({ channel_id, ticket_id, message_id, files }, { asService, finish, backend }) => {
  const [channel] = await asService((sql) =>
    sql.query<Channel>(
      `select c.workspace_id, c.platform, m.sender_id from support_channels c, hub_social_messages m where c.id = $1 and m.id = $2`,
      [channel_id, message_id],
    ),
  )
  if (!channel) return
  const { workspace_id, platform, sender_id } = channel
  const key = await asService((sql) => readKey(sql, backend, workspace_id, keyOfChannel(channel_id)))
  if (!key) return
  const { title, personUrl } = platforms[platform]
  const headers = { authorization: `Bearer ${key.access_token}` }
  const ask = async (url: string) => readFields(await sendOutside({ title }, { url, headers }))

  // Holds what is already in the file store but not yet known to the database; the finishing step
  // gives each entry its storage key.
  const stored: { version: string; size: number; name: string; type: string }[] = []
  for (const { id, url, name } of files) {
    const described: Record<string, unknown> = id ? await ask(mediaUrl(id)) : { url }
    const address = typeof described.url === 'string' ? described.url : undefined
    // What the service no longer has is lost there, too.
    if (!address) continue
    // An address found through an id is asked with the channel's token. A url from the message is
    // fetched without it, so that the token does not go to other hosts.
    const answer = id ? await sendOutside({ title }, { url: address, headers }) : await fetchOutsideFile(address)
    const isResponse = answer instanceof Response
    // The two ways of fetching keep headers differently. Parameters are cut off: 'audio/ogg;
    // codecs=opus' becomes 'audio/ogg', which the table of endings knows.
    const type = (isResponse ? answer.headers.get('content-type') : answer.headers['content-type'])?.split(';')[0]
    const { version, size } = await backend.files.store(isResponse ? answer.body! : answer, mostBytes)
    const file = name ?? `${platform}.${endings[type ?? ''] ?? type?.split('/')[1] ?? 'bin'}`
    stored.push({ version, size, name: file, type: type ?? 'application/octet-stream' })
  }
  const person = personUrl ? await ask(personUrl(sender_id)) : {}
  // The first text that is not empty wins, the name before the username. With neither, null is
  // passed on, and a name that the ticket already has stays in any case.
  const personName = [person.name, person.username].find((one) => typeof one === 'string' && one)

  await finish(async (sql) => {
    const attachments = []
    for (const { version, size, name, type } of stored) {
      // The random part keeps two files of the same name in one ticket apart.
      const storage_key = `${workspace_id}/tickets/${ticket_id}/${randomUUID()}`
      const metadata = storedDetails(type, size, 'max-age=3600', version)
      const object = { owner_id: null, version, metadata, user_metadata: {} }
      await saveObject(sql, { bucket: 'support-attachments', name: storage_key }, object, false)
      attachments.push({ filename: name, size, content_type: type, storage_key, bucket: 'support-attachments' })
    }
    // The first message is the ticket itself, all others stand in its history.
    await sql.query(
      `update hub_support_tickets set customer_name = coalesce(customer_name, $3),
         attachments = case when id = $2 and $4::jsonb <> '[]' then $4 else attachments end
       where id = $1`,
      [ticket_id, message_id, personName ?? null, JSON.stringify(attachments)],
    )
    // Matches only where the message has an event of its own. The attachments key is replaced, not
    // added to, so a repeated run does not list files twice.
    await sql.query(
      `update support_ticket_events set payload = payload || jsonb_build_object('attachments', $2::jsonb) where id = $1`,
      [message_id, JSON.stringify(attachments)],
    )
  })
})
