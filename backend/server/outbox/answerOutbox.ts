import type { Backend, Visit } from '~/backend/server/backend'
import { isAtThisMachine } from '~/backend/server/pages/isAtThisMachine'
import { html } from '~/backend/server/pages/html'
import { serverPage } from '~/backend/server/pages/serverPage'
import { answerAsRecipient } from './answerAsRecipient'
import { codesNow } from './codesNow'
import { outboxPage, type SentMessage } from './outboxPage'

const pageSize = 100

/** Shows what was sent; `?to=` only to one address. Programs that accept JSON get the messages themselves. */
export async function answerOutbox(visit: Visit, backend: Backend): Promise<Response> {
  if (!isAtThisMachine(visit, backend)) {
    const text = html`<p class="soft">
      The outbox opens only on the machine that runs the server. Start it with TRUST_NETWORK=yes to show it to others.
    </p>`
    return serverPage(
      'Outbox',
      html`<h1>Outbox</h1>
        ${text}`,
      { status: 403, isNarrow: true },
    )
  }
  if (visit.request.method === 'POST') return answerAsRecipient(visit, backend)
  const { searchParams } = visit.url
  const to = searchParams.get('to') || null
  const before = Number(searchParams.get('before')) || null
  const messages = await backend.database.query<SentMessage>(
    `select id, sent_at, message, exists (
       select from mail_mailboxes where email_address = lower(substring(message #>> '{headers,from}' from '([^<> ]+)>?$'))) as is_from_mailbox
     from outbox.messages where ($1::text is null or lower(recipient) = lower($1)) and ($2::bigint is null or id < $2)
     order by id desc limit ${pageSize}`,
    [to, before],
  )
  if (visit.request.headers.get('accept') === 'application/json') {
    const headers = { 'cross-origin-resource-policy': 'same-origin' }
    return Response.json(
      messages.map(({ message }) => message),
      { headers },
    )
  }
  const next = messages.length === pageSize ? messages.at(-1)?.id : undefined
  return outboxPage({ messages, to, next, codes: before ? [] : await codesNow(backend.database) })
}
