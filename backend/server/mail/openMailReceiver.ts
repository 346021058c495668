import { SMTPServer } from 'smtp-server'
import type { Backend } from '~/backend/server/backend'
import { service } from '~/backend/server/database/database'
import { storedDetails } from '~/backend/server/storage/upload'
import { saveObject } from '~/backend/server/storage/storedObject'
import { workAside } from '~/backend/server/workAside'
import type { MailFile } from './arrivingMail'
import { isBlockedFile, isProven, isUnwanted, type SpamRules } from './judgeMail'
import type { Told } from './mailReader'
import type { ReadMail } from './readMail'
import { receiveMail, type Mailbox } from './receiveMail'

const mostBytes = 40 * 1024 * 1024

const refusal = (code: number, text: string) => Object.assign(new Error(text), { responseCode: code })

type Place = Mailbox & SpamRules & { email: string; default_policy: string; is_own_domain: boolean; is_full: boolean }

/** The mailboxes behind these addresses, with what their workspaces want. */
const placesOf = ({ database }: Backend, addresses: string[], sender: string) =>
  database.query<Place>(
    `select m.id, m.workspace_id, lower(m.email_address) as email, coalesce(s.spam_threshold, 5)::float8 as spam_threshold,
       coalesce(s.phishing_threshold, 5)::float8 as phishing_threshold, coalesce(s.scan_urls, true) as scan_urls,
       coalesce(s.block_attachment_types, '{exe,bat,cmd,scr,pif}') as block_attachment_types,
       coalesce(s.default_policy, 'quarantine') as default_policy,
       exists (select from email_domains d where d.workspace_id = m.workspace_id and d.status = 'verified' and d.domain = $2) as is_own_domain,
       coalesce(m.quota_mb * 1048576::bigint < internal.mailbox_bytes(m.id), false) as is_full
     from mail_mailboxes m left join mail_spam_settings s on s.workspace_id = m.workspace_id
     where lower(m.email_address) = any ($1) and m.is_active`,
    [addresses.map((address) => address.toLowerCase()), sender.split('@')[1]?.toLowerCase() ?? ''],
  )

/** Stores the files of a mail for one mailbox. Nobody owns them, so they go with the mails that have them. */
async function storeFiles(mail: ReadMail, place: Place, backend: Backend) {
  const wanted = mail.attachments.filter(({ name }) => !isBlockedFile(name, place))
  return Promise.all(
    wanted.map(async ({ name, type, content, contentId }) => {
      const { version, size } = await backend.files.store(new Blob([content]).stream(), mostBytes)
      const path = `${place.workspace_id}/${crypto.randomUUID()}`
      const file: MailFile = {
        name,
        type,
        size_bytes: size,
        storage_path: path,
        content_id: contentId,
        created_by: null,
      }
      return { file, version, details: storedDetails(type, size, 'max-age=3600', version) }
    }),
  )
}

/** Takes a mail apart in a thread of its own: strangers write it, and may want to keep the server busy. */
async function readAside(raw: Uint8Array<ArrayBuffer>): Promise<ReadMail> {
  const limits = { longest: 20_000, resourceLimits: { maxOldGenerationSizeMb: 512 } }
  const told = await workAside<Told>('mailReader', { raw }, limits)
  // For good: it would be no better the next time.
  if (!told?.mail) throw refusal(554, 'The mail cannot be read')
  return told.mail
}

/** Brings a mail that came over the wire into the mailboxes that it is for. */
export async function takeMail(raw: Uint8Array<ArrayBuffer>, recipients: string[], backend: Backend): Promise<void> {
  const mail = await readAside(raw)
  const places = await placesOf(backend, recipients, mail.from.email)
  if (places.length === 0) throw refusal(550, 'There is no such mailbox here')
  const isOurs = isProven(mail.findings, mail.from.email.split('@')[1] ?? '')
  const refused: Error[] = []
  for (const place of places) {
    const isForged = place.is_own_domain && !isOurs
    const suspect = { ...mail, html: mail.html ?? '', fileNames: mail.attachments.map(({ name }) => name), isForged }
    const isSpam = isUnwanted(suspect, place)
    const isRefused = isSpam && place.default_policy === 'reject'
    if (isRefused || place.is_full) {
      refused.push(
        isRefused ? refusal(550, 'This looks like spam and was refused') : refusal(552, 'The mailbox is full'),
      )
      continue
    }
    const stored = await storeFiles(mail, place, backend)
    await backend.database.transaction(service, async (sql) => {
      for (const { file, version, details } of stored) {
        const object = { owner_id: null, version, metadata: details, user_metadata: {} }
        await saveObject(sql, { bucket: 'mail_assets', name: file.storage_path }, object, false)
      }
      const files = stored.map(({ file }) => file)
      await receiveMail(
        sql,
        place,
        { ...mail, files },
        isSpam && (place.default_policy === 'deliver' ? 'marked' : 'spam'),
      )
    })
  }
  // One answer goes back for all: a mail that somebody has got is not sent again.
  if (refused.length === places.length) throw refused[0]
}

async function bytesOf(stream: AsyncIterable<Buffer>): Promise<Buffer<ArrayBuffer>> {
  const pieces: Buffer[] = []
  let size = 0
  for await (const piece of stream) {
    size += piece.length
    // The rest is read all the same, or the sender would not hear why.
    if (size <= mostBytes) pieces.push(piece)
  }
  if (size > mostBytes) throw refusal(552, 'The mail is too large')
  return Buffer.concat(pieces)
}

/** Takes mail for the mailboxes of this copy, and passes nothing on to others. */
export function openMailReceiver(port: number, host: string, backend: Backend): { close: () => void } {
  const server = new SMTPServer({
    authOptional: true,
    disabledCommands: ['AUTH', 'STARTTLS'],
    size: mostBytes,
    maxClients: 20,
    banner: 'Zorvex',
    logger: false,
    onRcptTo({ address }, _session, answer) {
      placesOf(backend, [address], '').then(
        ([found]) => answer(found ? null : refusal(550, 'There is no such mailbox here')),
        () => answer(refusal(451, 'Try again later')),
      )
    },
    onData(stream, { envelope }, answer) {
      bytesOf(stream)
        .then((raw) =>
          takeMail(
            raw,
            envelope.rcptTo.map(({ address }) => address),
            backend,
          ),
        )
        .then(
          () => answer(null),
          (error: unknown) => {
            const isOurs = error instanceof Error && 'responseCode' in error
            if (!isOurs) console.error('[mail] A mail could not be taken:', error)
            answer(isOurs ? error : refusal(451, 'Try again later'))
          },
        )
    },
  })
  let isClosed = false
  server.on('error', (error: Error & { code?: string }) => {
    // While a new build takes over, the former one still holds the port for a moment.
    if (error.code === 'EADDRINUSE' && !isClosed) setTimeout(() => isClosed || server.listen(port, host), 1000)
    else if (error.code !== 'ECONNRESET') console.error('[mail]', error.message)
  })
  server.listen(port, host)
  return {
    close() {
      isClosed = true
      server.close()
    },
  }
}
