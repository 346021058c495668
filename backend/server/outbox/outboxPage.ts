import { html, type Html } from '~/backend/server/pages/html'
import { serverPage } from '~/backend/server/pages/serverPage'
import type { CurrentCode } from './codesNow'
import type { Message } from './sendMessage'

export type SentMessage = {
  id: number
  sent_at: string
  message: Message
  /** It came from a mailbox here, which gets what is answered. */
  is_from_mailbox: boolean
}

type Outbox = {
  messages: SentMessage[]
  to: string | null
  /** Older messages begin before this one. */
  next: number | undefined
  codes: CurrentCode[]
}

const styles = `
header { display: flex; align-items: center; gap: 8px 16px; flex-wrap: wrap; margin: 20px 0 24px; }
header a { margin-inline-start: auto; }
ol.messages { list-style: none; padding: 0; display: grid; gap: 12px; }
li.card { padding: 16px 20px 20px; }
.head { display: flex; justify-content: space-between; gap: 16px; }
.head a { color: inherit; text-decoration: none; }
.head a:hover { text-decoration: underline; }
li h2 { margin-top: 6px; }
.text { margin-top: 4px; white-space: pre-line; }
.code { font: 600 26px/32px "Funnel Display", Arial, sans-serif; letter-spacing: .12em; font-variant-numeric: tabular-nums; }
.actions { display: flex; align-items: center; flex-wrap: wrap; gap: 12px 20px; margin-top: 16px; }
.codes { display: grid; gap: 8px; margin-bottom: 24px; padding: 16px 20px; }
.codes div { display: flex; align-items: center; justify-content: space-between; gap: 16px; }
.empty { padding: 48px 24px; text-align: center; }
pre { margin-top: 12px; padding: 12px; border-radius: 8px; background: var(--well); font-size: 12px; line-height: 18px; white-space: pre-wrap; }
iframe { width: 100%; height: 420px; margin-top: 12px; border: 1px solid var(--line); border-radius: 8px; background: #fff; }
textarea { display: block; width: 100%; margin: 6px 0 12px; padding: 8px 12px; border: 1px solid var(--edge); border-radius: 8px;
  background: var(--card); color: inherit; font: inherit; }
form { margin-top: 12px; }
summary { margin-top: 12px; cursor: pointer; color: var(--soft); font-size: 13px; }
`

/** Codes and messages that came meanwhile appear by themselves; what has not changed stays as it is. */
const script = `
const clock = new Intl.DateTimeFormat(undefined, { dateStyle: 'medium', timeStyle: 'short' })
const showTimes = (page) => {
  for (const time of page.querySelectorAll('time')) time.textContent = clock.format(new Date(time.dateTime))
}
const refresh = async () => {
  if (document.hidden) return
  const answer = await fetch(location.href).catch(() => undefined)
  if (!answer?.ok) return
  const fresh = new DOMParser().parseFromString(await answer.text(), 'text/html')
  showTimes(fresh)
  if (document.querySelector('details[open]')) return
  for (const part of ['.codes', '.messages']) {
    const [old, now] = [document.querySelector(part), fresh.querySelector(part)]
    if (old && now && old.outerHTML !== now.outerHTML) old.replaceWith(now)
  }
}
const everyHalfMinute = () => {
  setTimeout(() => refresh().finally(everyHalfMinute), 30300 - (Date.now() % 30000))
}
// Its pictures may tell that it was read, so it waits until somebody opens it.
document.addEventListener('toggle', ({ target }) => {
  for (const frame of target.querySelectorAll('iframe:not([srcdoc])')) frame.srcdoc = frame.dataset.mail
}, true)
showTimes(document)
everyHalfMinute()
document.addEventListener('visibilitychange', refresh)
`

const kinds = { mail: 'Mail', text: 'Text message', call: 'Call', service: 'Request' }

const safeLink = /^(https?:\/\/|\/(?![/\\])|mailto:|tel:)/i

function messageItem({ id, sent_at, message, is_from_mailbox }: SentMessage): Html {
  const { kind, to, subject, text, headers, company, link, otherLink, code, details } = message
  const hasActions = link || code
  return html`<li class="card">
    <div class="head">
      <span class="faint">${kinds[kind]} to <a href="/outbox?to=${encodeURIComponent(to)}">${to}</a></span>
      <time datetime="${sent_at}">${sent_at}</time>
    </div>
    ${(headers?.from ?? company) && html`<p class="faint">From ${headers?.from ?? company}</p>`}
    ${subject && html`<h2>${subject}</h2>`} ${text && html`<p class="text">${text}</p>`}
    ${
      hasActions &&
      html`<div class="actions">
        ${[link, otherLink].flatMap((one) =>
          one && safeLink.test(one.href) ? html`<a class="button" href="${one.href}">${one.label}</a>` : [],
        )}
        ${code && html`<span class="code">${code}</span>`}
      </div>`
    }
    ${
      message.html &&
      html`<details>
        <summary>As designed</summary>
        <iframe
          sandbox="allow-popups allow-popups-to-escape-sandbox"
          title="The mail as designed"
          data-mail="<base target=_blank>${message.html}"
        ></iframe>
      </details>`
    }
    ${
      is_from_mailbox &&
      html`<details>
        <summary>Answer as recipient</summary>
        <form method="post" action="/outbox">
          <input type="hidden" name="id" value="${id}" />
          <label
            >Answer
            <textarea name="text" rows="4" required></textarea>
          </label>
          <button class="button">Send answer</button>
        </form>
      </details>`
    }
    ${details !== undefined && html`<pre>${JSON.stringify(details, null, 2)}</pre>`}
  </li>`
}

function codesCard(codes: CurrentCode[]): Html {
  return html`<section class="card codes">
    <h2>Authenticator codes now</h2>
    ${codes.map(
      ({ name, email, code }) =>
        html`<div>
          <span>${name}<br /><span class="faint">${email}</span></span
          ><span class="code">${code}</span>
        </div>`,
    )}
  </section>`
}

export function outboxPage({ messages, to, next, codes }: Outbox): Response {
  const older = String(new URLSearchParams({ ...(to && { to }), before: String(next) }))
  const body = html`<header>
      <h1>Outbox</h1>
      <p class="soft">${to ? `Sent to ${to}` : 'What Zorvex would have sent'}</p>
      ${to && html`<a href="/outbox">Show all</a>`}
    </header>
    ${codes.length > 0 && !to && codesCard(codes)}
    ${
      messages.length > 0
        ? html`<ol class="messages">
            ${messages.map(messageItem)}
          </ol>`
        : html`<div class="card empty messages">
            <h2>Nothing was sent yet</h2>
            <p class="soft">Mail, texts and calls appear here instead of leaving this machine.</p>
          </div>`
    }
    ${next !== undefined && html`<p class="actions"><a href="/outbox?${older}">Older messages</a></p>`}`
  return serverPage('Outbox', body, { styles, script })
}
