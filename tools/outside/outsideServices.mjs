import { createHash, randomUUID } from 'node:crypto'
import { readdirSync } from 'node:fs'
import { createServer } from 'node:http'
import { runDnsServer } from './dnsServer.mjs'
import { runApplePush } from './keptPhones.mjs'
import { runMailServer } from './mailServer.mjs'

/**
 * Stands in for outside services in tests: people agree or refuse, codes and renewals are good once, access can be
 * withdrawn. Each file beside this one says where a service answers, and what. `/behaviour?account=…` changes how it
 * treats an account, and tells what that account has asked for. `/dns?name=…` gives a name its records, and `/mail?to=…` is
 * what was mailed to an address.
 */
const files = readdirSync(import.meta.dirname).filter(
  (file) => file.endsWith('.mjs') && !/^(outsideServices|dnsServer|mailServer|kept\w+)\.mjs$/.test(file),
)
const services = await Promise.all(
  files.map(async (file) => (await import(new URL(file, import.meta.url).href)).default),
)

const hostsOf = ({ consent, tokens, withdraw, answers, files = {} }) =>
  [consent, tokens, withdraw, ...Object.keys(answers), ...Object.keys(files)].flatMap(
    (path) => path?.split('/')[0] ?? [],
  )

/** Who asks for a token says so in the form, or in the head of a request with JSON; some services have words of their own. */
function wordsOf({ authorization = '' }, sent, service) {
  if (service?.words && sent.startsWith('{')) {
    return Object.fromEntries(
      Object.entries(JSON.parse(sent)).map(([name, word]) => [service.words[name] ?? name, word]),
    )
  }
  if (!authorization.startsWith('Basic ') || !sent.startsWith('{')) return Object.fromEntries(new URLSearchParams(sent))
  const [client_id, client_secret] = Buffer.from(authorization.slice(6), 'base64').toString().split(':')
  return { ...JSON.parse(sent), client_id, client_secret }
}
const hash = (text) => createHash('sha256').update(text).digest('base64url')
const page = (url) => `<!doctype html><title>Agree</title><h1>Let Zorvex in?</h1><form>
  ${[...url.searchParams].map(([name, value]) => `<input type="hidden" name="${name}" value="${value.replaceAll('"', '&quot;')}">`).join('')}
  <label>Account <input name="account" value="kari@outside.example"></label>
  <button name="answer" value="yes">Allow</button> <button name="answer" value="no">Refuse</button></form>`

/** With these the backend finds the services here. Microsoft stays without an account of this copy. */
const settingsFor = (address, dns, mail, phones) => ({
  ...phones.settings,
  OUTSIDE_ADDRESS: address,
  DNS_SERVER: dns.address,
  SMTP_URL: mail.address,
  MAIL_CHECKED_BY: 'mx.example',
  GOOGLE_CLIENT_ID: 'zorvex-at-google',
  GOOGLE_CLIENT_SECRET: 'secret',
  GOOGLE_PICKER_KEY: 'picker',
  DROPBOX_CLIENT_ID: 'zorvex-at-dropbox',
  DROPBOX_CLIENT_SECRET: 'secret',
  ONEDRIVE_CLIENT_ID: 'zorvex-at-onedrive',
  ONEDRIVE_CLIENT_SECRET: 'secret',
  MICROSOFT_MAIL_CLIENT_ID: 'zorvex-at-microsoft-mail',
  MICROSOFT_MAIL_CLIENT_SECRET: 'secret',
  LINKEDIN_CLIENT_ID: 'zorvex-at-linkedin',
  LINKEDIN_CLIENT_SECRET: 'secret',
  FACEBOOK_CLIENT_ID: 'zorvex-at-facebook',
  FACEBOOK_CLIENT_SECRET: 'secret',
  GOOGLE_ADS_DEVELOPER_TOKEN: 'zorvex',
  TIKTOK_CLIENT_ID: 'zorvex-at-tiktok',
  TIKTOK_CLIENT_SECRET: 'secret',
  SLACK_CLIENT_ID: 'zorvex-at-slack',
  SLACK_CLIENT_SECRET: 'secret',
  TWILIO_SIGNING_SECRET: 'signed by twilio',
  SLACK_SIGNING_SECRET: 'signed by slack',
  CONFLUENCE_CLIENT_ID: 'zorvex-at-confluence',
  CONFLUENCE_CLIENT_SECRET: 'secret',
  NOTION_CLIENT_ID: 'zorvex-at-notion',
  NOTION_CLIENT_SECRET: 'secret',
  XERO_CLIENT_ID: 'zorvex-at-xero',
  XERO_CLIENT_SECRET: 'secret',
  RATES_ADDRESS: 'https://rates.example',
  HOLIDAYS_ADDRESS: 'https://holidays.example',
  PLACE_NAMES_ADDRESS: 'https://places.example/reverse',
  PASSWORD_RANGES_ADDRESS: 'https://ranges.example/range',
  PROPERTY_LISTINGS_ADDRESS: 'https://listings.example/search',
  GLIMMORA_ADDRESS: 'https://glimmora.example/api',
  GLIMMORA_KEY: 'secret',
  COMPANIES_HOUSE_KEY: 'kiln',
  PEXELS_KEY: 'kiln',
  ELEVENLABS_API_KEY: 'kiln',
  REGISTRAR_ADDRESS: 'https://registrar.example/domains',
  REGISTRAR_KEY: 'secret',
  PHONE_BUNDLES_ADDRESS: 'https://bundles.example',
  PHONE_BUNDLES_KEY: 'secret',
  VIDEO_RENDERER_ADDRESS: 'https://renderer.example',
  VIDEO_RENDERER_KEY: 'secret',
  PLATFORM_STRIPE_KEY: 'rk_test_platformplatform77',
  NOTETAKER_ADDRESS: 'https://notetaker.example',
  NOTETAKER_KEY: 'kiln',
  NOTETAKER_SIGNING_SECRET: 'signed by the note-taker',
  TEXTS_ADDRESS: 'https://texts.example/messages',
  TEXTS_KEY: 'secret',
  CLOUDPRINTER_KEY: 'secret',
  GELATO_KEY: 'secret',
  PRINTIFY_KEY: 'secret',
  PRINTIFY_SHOP: '5432',
})

/** Some services talk through sockets. */
function connect(request, socket, head) {
  const host = request.url.split('/')[1]
  const service = services.find((one) => one.connect && hostsOf(one).includes(host))
  if (service) service.connect(request, socket, head)
  else socket.destroy()
}

export async function runOutsideServices() {
  const dns = await runDnsServer()
  const mail = await runMailServer()
  const phones = await runApplePush()
  const codes = new Map()
  const access = new Map()
  const renewals = new Map()
  const accounts = new Map()
  const accountOf = (email) => {
    if (!accounts.has(email))
      accounts.set(email, { email, name: 'Kari Lunde', seconds: 3600, renewed: 0, asked: 0, withdrawn: 0 })
    return accounts.get(email)
  }

  function letIn(account) {
    const [token, renewal] = [randomUUID(), randomUUID()]
    access.set(token, { account, ends: Date.now() + account.seconds * 1000 })
    renewals.set(renewal, account)
    return { ok: true, access_token: token, refresh_token: renewal, expires_in: account.seconds, scope: 'openid email' }
  }

  function consent(url) {
    const { redirect_uri, state, code_challenge, account, answer } = Object.fromEntries(url.searchParams)
    if (!answer) return { page: page(url) }
    const back = new URL(redirect_uri)
    back.searchParams.set('state', state)
    if (answer === 'no') back.searchParams.set('error', 'access_denied')
    else {
      const code = randomUUID()
      codes.set(code, { account: accountOf(account), redirect_uri, code_challenge })
      back.searchParams.set('code', code)
    }
    return { status: 302, location: back.href }
  }

  function tokens(words) {
    const refusal = { status: 400, body: { ok: false, error: 'invalid_grant' } }
    if (!words.client_id || !words.client_secret) return { status: 401, body: { error: 'invalid_client' } }
    if (words.grant_type === 'refresh_token') {
      const account = renewals.get(words.refresh_token)
      renewals.delete(words.refresh_token)
      if (!account || account.refuses) return refusal
      account.renewed++
      return { body: letIn(account) }
    }
    const held = codes.get(words.code)
    codes.delete(words.code)
    const isRight =
      held?.redirect_uri === words.redirect_uri && held?.code_challenge === hash(words.code_verifier ?? '')
    return isRight ? { body: letIn(held.account) } : refusal
  }

  function withdraw(token) {
    const account = renewals.get(token) ?? access.get(token)?.account
    if (!account) return { status: 400, body: { error: 'invalid_token' } }
    account.withdrawn++
    for (const [key, held] of access) if (held.account === account) access.delete(key)
    for (const [key, held] of renewals) if (held === account) renewals.delete(key)
    return { body: { ok: true } }
  }

  function use(service, path, token, url, sent, method) {
    const held = access.get(token)
    const account = service.keys?.[token] ?? (held?.ends > Date.now() ? held.account : undefined)
    if (!account) return service.refusal ?? { status: 401, body: { error: 'invalid_token' } }
    account.asked++
    if (account.hangs) return undefined
    if (account.busy > 0) return { status: 429, retry: String(account.busy--), body: {} }
    if (service.respond) return service.respond({ account, path, query: url.searchParams, sent, method })
    const body = service.answers[path]?.(account, Object.fromEntries(url.searchParams), sent)
    return body ? { body } : (service.missing?.(path) ?? { body: { path, email: account.email } })
  }

  const server = createServer(async (request, response) => {
    const url = new URL(request.url, 'http://outside')
    const bytes = Buffer.concat(await request.toArray())
    const sent = bytes.toString()
    const path = url.pathname.slice(1)
    const host = path.split('/')[0]
    // Several services may answer at one host, each below addresses of its own.
    const service =
      services.find((one) => one.serves?.test(path)) ?? services.find((one) => hostsOf(one).includes(host))
    const words = wordsOf(request.headers, sent, service)
    const token =
      words.token ?? request.headers['access-token'] ?? request.headers.authorization?.replace('Bearer ', '')
    let answer = { status: 404, body: {} }
    if (path === 'behaviour') {
      const { account, ...changes } = Object.fromEntries(url.searchParams)
      const numbers = Object.entries(changes).map(([name, value]) => [name, Number(value)])
      const known = Object.assign(accountOf(account), Object.fromEntries(numbers))
      if ('lapse' in changes) for (const held of access.values()) if (held.account === known) held.ends = 0
      answer = { body: known }
    } else if (path === 'dns') {
      dns.tell(url.searchParams.get('name'), JSON.parse(sent))
      answer = { body: {} }
    } else if (path === 'mail') answer = { body: mail.takenFor(url.searchParams.get('to')) }
    else if (path === service?.consent) answer = consent(url)
    else if (path === service?.tokens) {
      answer = tokens(words)
      if (service.wraps) answer.body = { code: answer.status ? 40_002 : 0, data: answer.body }
    } else if (path === service?.withdraw) answer = withdraw(token)
    else if (service?.receive) answer = await service.receive(request, path, bytes)
    else if (service?.files?.[path]) answer = { body: Buffer.from(service.files[path]) }
    else if (service) answer = use(service, path, token, url, sent, request.method)
    if (!answer) return
    const {
      status,
      location,
      retry,
      approval,
      made,
      body,
      page: html,
      drawing,
      csv,
      sound,
      film,
    } = { status: 200, ...answer }
    const type = html
      ? 'text/html'
      : drawing
        ? 'image/svg+xml'
        : csv
          ? 'text/csv'
          : sound
            ? 'audio/webm'
            : film
              ? 'video/webm'
              : 'application/json'
    const headers = { 'content-type': type }
    if (location) headers.location = location
    if (retry) headers['retry-after'] = retry
    if (approval) headers['x-2fa-approval'] = approval
    if (made) headers['x-restli-id'] = made
    response
      .writeHead(status, headers)
      .end(html ?? drawing ?? csv ?? sound ?? film ?? (Buffer.isBuffer(body) ? body : JSON.stringify(body ?? {})))
  })
  server.on('upgrade', connect)
  await new Promise((resolve) => server.listen(0, '127.0.0.1', resolve))
  server.unref()
  return {
    settings: settingsFor(`http://127.0.0.1:${server.address().port}`, dns, mail, phones),
    stop() {
      for (const one of [dns, mail, phones]) one.stop()
      server.closeAllConnections()
      server.close()
    },
  }
}
