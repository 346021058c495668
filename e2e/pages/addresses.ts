/*
 * Turns the routes that the app offers into addresses a browser can open, each with the person who
 * opens it. `findPlaces` signs in to the backend as two people, picks the wanted routes and hands
 * each to `addressesOf`, which fills in a project, a secret or the parameters of the route. What
 * it fills in comes from `rowsOf`, which looks through the tables below: set values first, then
 * messages to be sent, then queries. The tables are completed while the module loads, before a
 * lookup can happen, and the list of routes is kept between calls.
 */
import { expect, type APIRequestContext } from '@playwright/test'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { offeredPaths } from '~/tools/hosting/offeredPaths'
import { isForVisitors } from '~/tools/hosting/redirects'

/** An address with its place among those of one kind, and who opens it: a person of the sample, or a visitor from outside. */
export type Place = { address: string; at: number; as: string }

/** The rows behind each address with a part of its own. With a `status`, one of each state is opened: they have buttons of their own. */
const rows: Record<string, string> = {
  '/super-admin/announcements/:id': 'platform_announcements?select=id',
  '/super-admin/announcements/mail/:id': 'platform_campaigns?select=id,status',
  '/chat/:id': 'chat_channels?select=id&name=eq.kiln-room',
  '/chat/huddle/:id': 'chat_huddles?select=id',
  '/chat/meet/:code': 'meetings?select=id:meeting_code&meeting_code=not.is.null',
  '/create/documents/:id': 'workspace_document_projects?select=id&name=eq.Glaze recipes',
  '/create/glinto/sent/:id': 'glinto_distributions?select=id',
  '/create/social/event/:code': 'social_events?select=id:code,status',
  '/create/social/moderate/:eventId': 'social_events?select=id',
  '/create/social/settings/:eventId': 'social_events?select=id',
  '/create/social/r/:id': 'social_recordings?select=id&status=eq.transcribed',
  '/p/e/': 'social_events?select=id:code,status',
  '/customers/websites/:id': 'websites?select=id,status',
  '/brand/portals/:kind/:id': 'portals?select=id,status,kind:portal_type',
  '/customers/sales/portals/:id': 'sales_portals?select=id,status',
  '/brand/portals/sales/:id': 'sales_portals?select=id,status',
  '/customers/sales/portals/shop/:id': 'sales_portals?select=id,status',
  '/essentials/flow/approvals/:id': 'workflow_approvals?select=id,status',
  '/essentials/flow/automations/:id': 'flow_automations?select=id',
  '/essentials/flow/projects/:id': 'projects?select=id,status',
  '/ops/requests/:id': 'hub_tasks?select=id&tags=cs.{asset-request}',
  '/ops/assets/:id': 'fixed_assets?select=id,status',
  '/finance/bank/:accountId': 'bank_accounts?select=id',
  '/finance/bills/:id': 'bills?select=id,status',
  '/finance/bills/:id/edit': 'bills?select=id&status=eq.draft',
  '/finance/payment-runs/:id': 'payment_runs?select=id,status',
  '/finance/ledger/:entryId': 'journal_entries?select=id,status',
  '/finance/reports/saved/:id': 'financial_reports?select=id',
  '/finance/suppliers/:id': 'suppliers?select=id',
  '/customers/invoices/:id': 'invoices?select=id,status',
  '/ops/finance/credit-notes/:id': 'credit_notes?select=id,status',
  '/customers/invoices/:id/edit': 'invoices?select=id&status=eq.draft',
  '/customers/quotes/:id': 'quotes?select=id,status',
  '/customers/quotes/:id/edit': 'quotes?select=id&status=eq.draft',
  '/customers/orders/:id': 'erp_sales_orders?select=id,status',
  '/customers/orders/:id/edit': 'erp_sales_orders?select=id&status=eq.draft',
  '/erp/purchasing/:id': 'erp_purchase_orders?select=id,status',
  '/erp/purchasing/:id/edit': 'erp_purchase_orders?select=id&status=eq.draft',
  '/erp/production/:id': 'erp_work_orders?select=id,status',
  '/erp/production/recipes/:id': 'erp_boms?select=id:item_id',
  '/erp/inventory/:id': 'erp_inventory_items?select=id',
  '/erp/inventory/:id/edit': 'erp_inventory_items?select=id',
  '/marketing/ads/campaigns/:id': 'hub_ad_campaigns?select=id,status',
  '/marketing/ads/programs/:id': 'hub_ad_campaign_programs?select=id,status',
  '/marketing/campaigns/:id': 'hub_email_campaigns?select=id,status',
  '/marketing/campaigns/:id/edit': 'hub_email_campaigns?select=id&status=eq.draft',
  '/marketing/sequences/:id': 'hub_email_sequences?select=id,status',
  '/marketing/templates/:id': 'hub_email_templates?select=id',
  '/marketing/segments/:id': 'contact_segments?select=id',
  '/customers/companies/:id': 'hub_companies?select=id&name=eq.Nordhem Living',
  '/super-admin/onboarding-flows/:id': 'onboarding_flows?select=id',
  '/customers/contacts/:id': 'hub_contacts?select=id&last_name=eq.Solberg',
  '/customers/deals/:id': 'hub_deals?select=id',
  '/customers/products/:id': 'products?select=id',
  '/customers/proposals/:id': 'hub_proposals?select=id,status',
  '/customers/templates/:id': 'hub_proposal_templates?select=id',
  '/customers/forms/:id': 'hub_contact_forms?select=id',
  '/customers/support/:id': 'hub_support_tickets?select=id,status',
  '/customers/support/groups/:id': 'ticket_groups?select=id',
  '/intelligence/kb/:id': 'pages?select=id',
  '/knowledge/:pageId': 'pages?select=id',
  '/knowledge/rows/:rowId': 'kb_database_rows?select=id&title=eq.Oat',
  '/intelligence/bot/:id': 'ai_bots?select=id',
  '/intelligence/call/:numberId': 'phone_numbers?select=id',
  '/intelligence/live/ai-notes/:id': 'notetaker_transcriptions?select=id',
  '/ops/entity/:id': 'equity_entities?select=id',
  '/ops/equity/grants/:id': 'equity_grants?select=id,status',
  '/ops/equity/holders/:id': 'equity_stakeholders?select=id',
  '/ops/equity/classes/:id': 'equity_share_classes?select=id',
  '/ops/autosign/envelopes/:id': 'inkvalor_envelopes?select=id,status',
  '/intelligence/wiki/signing/templates/:id': 'signable_templates?select=id',
  '/intelligence/wiki/signing/requests/:id': 'signable_requests?select=id,status',
  '/ops/autosign/links/:id': 'inkvalor_powerforms?select=id,status',
  '/ops/autosign/links/:id/entries/:entry': 'inkvalor_powerform_submissions?select=entry:id,id:powerform_id',
  '/ops/autosign/links/:id/edit': 'inkvalor_powerforms?select=id',
  '/ops/member/plotvex/inspect/:id': `plotvex_inspections?select=id&status=eq.in_progress&conducted_by=eq.${sampleId('Maya Okafor')}`,
  '/hr/onboarding/:id': 'onboarding_journeys?select=id',
  '/hr/employees/:id': 'employees?select=id',
  '/intelligence/calendar/times/:id': 'mail_scheduling_sessions?select=id',
  '/hr/time/self-report/:id': 'employee_improvement_reports?select=id',
  '/hr/policies/:id': 'compliance_policies?select=id,status',
  '/hr/recruitment/jobs/:id': 'job_requisitions?select=id,status',
  '/hr/recruitment/candidates/:id': 'candidates?select=id,status',
  '/hr/setup/documents/:id': 'employment_arrangements?select=id',
  '/ops/payroll/:id': 'pay_runs?select=id,status',
  // Visitors open these by a name.
  '/meet/': 'hub_booking_types?select=id:public_slug',
  '/p/card/': 'digital_cards?select=id:slug',
  '/p/portal/': 'portals?select=id:slug&status=eq.published&audience_mode=neq.private',
  '/brand/portals/shop/': 'sales_portals?select=id:slug',
  '/p/agreement/': 'inkvalor_powerforms?select=id:access_link&status=eq.published',
  '/form/': 'hub_contact_forms?select=id:slug&published_version=not.is.null',
  '/p/meet/': 'meetings?select=id:meeting_code&meeting_code=not.is.null',
  '/watch/': 'meetings?select=id:meeting_code&settings->>format=eq.webinar',
}

/** The same pages stand in Operations, too. */
for (const [route, query] of Object.entries(rows)) {
  // `Object.entries` has taken its list before the loop starts, so rows added here are not visited
  // themselves. '/customers/quotes/:id/edit' is also entered as '/ops/finance/quotes/:id/edit',
  // with the same query.
  if (/^\/customers\/(invoices|quotes)/.test(route)) rows[route.replace('/customers', '/ops/finance')] = query
  if (route.startsWith('/customers/orders')) rows[route.replace('/customers/orders', '/erp/sales-orders')] = query
}
// The key has to stay in the table above: without it this would be undefined, and `rowsOf` would
// throw for the team page.
rows['/ops/hr/team/:id'] = rows['/hr/employees/:id']!

/** Editors open nothing without a project. */
const projects: Record<string, [parameter: string, query: string]> = {
  '/create/editor': ['design', 'workspace_design_projects?select=id'],
  '/create/document-editor': ['id', 'workspace_document_projects?select=id&name=eq.Glaze recipes'],
  '/create/sheet': ['id', 'spreadsheets?select=id'],
  '/create/photo-editor': ['design', 'workspace_photo_projects?select=id'],
  '/create/website-editor': ['design', 'workspace_website_projects?select=id'],
  '/create/email-editor': ['design', 'workspace_newsletter_projects?select=id'],
  '/create/video-editor/editor': ['design', 'video_projects?select=id'],
}

/** What visitors open by the secret of a link. */
const links: Record<string, { kind: string; query: string }> = {
  '/p/proposal/': { kind: 'proposal', query: 'hub_proposals?select=id&status=neq.draft' },
  '/p/i/': { kind: 'invoice', query: 'invoices?select=id&status=neq.draft' },
  '/p/c/': { kind: 'credit_note', query: 'credit_notes?select=id&status=neq.voided' },
  '/p/recording/': {
    kind: 'recording',
    query: 'notetaker_share_links?select=id&has_password=eq.false&is_active=eq.true',
  },
  '/p/f/': { kind: 'file', query: 'share_links?select=id&has_password=eq.false&is_active=eq.true' },
  '/p/d/': { kind: 'design', query: 'design_share_links?select=id&has_password=eq.false&is_active=eq.true' },
  '/p/job/': { kind: 'intake', query: 'intake_links?select=id' },
  '/p/r/': { kind: 'film', query: 'social_recordings?select=id' },
  '/p/times/': { kind: 'times', query: 'mail_scheduling_sessions?select=id' },
}

/**
 * Values that need no query. They are handed on as `id`, whatever the parameter is called, so
 * '/ops/safety/:tab' becomes '/ops/safety/incidents'. A key that ends in a slash has no parameter
 * to fill: its value counts only where `addressesOf` appends it.
 */
const fixed: Record<string, string> = {
  '/order/': 'halden-shop',
  '/book/': 'halden-shop',
  '/queue/': 'halden-shop',
  '/p/jobs/': halden,
  '/p/by/': 'maya-okafor',
  '/auth/join/:code': 'kiln-helpers',
  '/ops/safety/:tab': 'incidents',
  '/customers/support/settings/:page': 'channels',
  '/super-admin/workspaces/:id': halden,
  '/super-admin/functions/:slug': 'ping',
  '/super-admin/apps/:slug': 'kiln-log',
}

/** These only lead on, answer an outside service, or end the session. */
const passed =
  /^\/(auth\/(callback|logout|sso-callback|flow|gateway|accept|connect)|callback|accept-|join|create\/social\/join|social\/r|integrations|record|essentials\/open|ops\/go|chat\/(oauth|sso)-callback|gateway\/auth|intelligence\/live\/callback|customers\/sign-in|brand\/studio\/tessaly\/workspace)/

/** No sheet is shared by an address of former times, and no website of the sample stands at a domain. */
const unfilled = ['/create/sheet/shared/:token', '/create/website-editor/web/:domain/*']

/** What an address names: its record as `id`, others as it calls them. */
type Row = { id: string; status?: string } & Record<string, string>
/**
 * What one signed-in person can do. `read` takes a table with its select and filters, and adds the
 * workspace, order and limit itself; `call` takes a path without a slash in front.
 */
type Backend = {
  read: (query: string) => Promise<Row[]>
  call: (path: string, data: object) => Promise<{ secret?: string }>
}

/** Secrets that leave the server by mail or text message only: each is sent once more, and read there. */
const messages: Record<string, (backend: Backend) => Promise<unknown>> = {
  '/p/m/': ({ call }) => {
    // An hour that begins three days from now: 72 and 73 hours, at 3,600,000 milliseconds each,
    // are added to the present, so the event lies ahead whenever the tests run.
    const [start_time, end_time] = [72, 73].map((hours) => new Date(Date.now() + hours * 3_600_000).toISOString())
    const people = { user_id: sampleId('Maya Okafor'), invitee_emails: ['ingrid@nordhem.example'] }
    // No function is called here: the inserted event alone has to bring about the message that
    // `rowsOf` waits for.
    return call('rest/v1/mail_calendar_events', {
      ...people,
      workspace_id: halden,
      title: 'Glazes',
      start_time,
      end_time,
    })
  },
  '/p/sign/': async ({ read, call }) => {
    // The names are bent to fit `Row`: `status` in the answer holds the id of the envelope, and
    // `in` is the joined envelope itself. The filters still go by the real columns, so the last
    // one asks for the signer's own status. The inner join drops signers whose envelope is not in
    // the state 'sent'.
    const [signer] = await read(
      'inkvalor_envelope_signers?select=id,status:envelope_id,in:inkvalor_envelopes!inner(id)&in.status=eq.sent&status=in.(notified,viewed)',
    )
    // `signer.status` is the envelope's id here, by the alias in the query above.
    return call('functions/v1/send-reminder-email', { envelopeId: signer?.status, signerId: signer?.id })
  },
  '/p/signable/': async ({ read, call }) => {
    const [waiting] = await read('signable_requests?select=id&status=in.(sent,viewed)')
    return call('functions/v1/send-signable-email', { request_id: waiting?.id, is_reminder: true })
  },
  '/p/preferences/': async ({ read, call }) => {
    const [draft] = await read('hub_email_campaigns?select=id&status=eq.draft')
    return call('functions/v1/test-campaign', { id: draft?.id })
  },
  '/p/consent/': async ({ read, call }) => {
    // The query of the contact page is used again, so the consent is asked of the same contact
    // that the page is opened with.
    const [contact] = await read(rows['/customers/contacts/:id']!)
    // The id is made here and new each time, so that asking again doesn't meet the record of an
    // earlier run.
    const body = { id: crypto.randomUUID(), workspace_id: halden, contact_id: contact?.id, phone: '+4790000001' }
    return call('functions/v1/notetaker-send-consent', body)
  },
}

/**
 * Finds the first secret that follows a path anywhere in the outbox. At least 20 letters, digits,
 * underscores or hyphens have to follow, so a shorter part after the same path doesn't count. The
 * path goes into the pattern as it is and must hold no characters that mean something there.
 */
async function secretIn(path: string, request: APIRequestContext): Promise<string | undefined> {
  // No address is named, as the caller knows only the route and not who was written to.
  const outbox = await request.get('/outbox', { headers: { accept: 'application/json' } })
  return new RegExp(`${path}([\\w-]{20,})`).exec(await outbox.text())?.[1]
}

/** What a person reads there: of the sample workspace, or all that the platform keeps. */
async function backendOf(request: APIRequestContext, email: string, isOfPlatform = false): Promise<Backend> {
  // One password from the environment serves both people who sign in here, so it has to be set
  // before the tests start.
  const data = { email, password: process.env.SAMPLE_PASSWORD }
  const session = await (await request.post('/auth/v1/token?grant_type=password', { data })).json()
  // With `prefer` an insert answers with the row it wrote. Without it the answer would have no
  // body, and `call` could not read it as JSON.
  const headers = { authorization: `Bearer ${session.access_token}`, prefer: 'return=representation' }
  return {
    async read(query) {
      // Both additions begin with an ampersand, so a query must already have its question mark.
      // Tables read for the sample workspace need a `workspace_id` column; what the operator reads
      // is not narrowed.
      const place = isOfPlatform ? '' : `&workspace_id=eq.${halden}`
      // The order goes by the real `id` column, also where the select gives that name to a slug or
      // code. It keeps the choice of the first row the same from run to run.
      const answer = await request.get(`/rest/v1/${query}${place}&order=id&limit=1000`, { headers })
      // A wrong table or column fails here with the server's own words instead of passing for an
      // empty list. Playwright keeps the body, so it can be read as text here and as JSON below.
      expect(answer.ok(), `${query}: ${await answer.text()}`).toBe(true)
      return answer.json()
    },
    async call(path, body) {
      const answer = await request.post(`/${path}`, { headers, data: body })
      expect(answer.ok(), `${path}: ${await answer.text()}`).toBe(true)
      return answer.json()
    },
  }
}

async function rowsOf(route: string, backend: Backend, request: APIRequestContext): Promise<Row[]> {
  if (fixed[route]) return [{ id: fixed[route] }]
  if (messages[route]) {
    // The message has to be asked for before the outbox is watched. Sending may finish after the
    // call has answered, hence the poll.
    await messages[route](backend)
    await expect.poll(() => secretIn(route, request), `a message with ${route}`).toBeTruthy()
    // The poll hands back no value, so the secret is read once more.
    return [{ id: (await secretIn(route, request))! }]
  }
  const query = rows[route] ?? links[route]?.query
  // An error rather than an empty list: a newly offered route that needs a record stops the run
  // until one of the tables has an entry for it.
  if (!query) throw new Error(`Say in e2e/pages/addresses.ts which rows stand behind ${route}`)
  const states = new Set<string | undefined>()
  // Keeps the first row of each state: draft, sent, draft, paid leaves three rows. Where the query
  // selects no status, it is undefined in every row, so just the first one stays. `add` returns
  // the set, which counts as true.
  const found = (await backend.read(query)).filter(({ status }) => !states.has(status) && states.add(status))
  const { kind } = links[route] ?? {}
  if (!kind) return found
  // A visitor's address carries the secret in place of the record's id, so the backend is asked to
  // exchange one for the other. The queries in `links` select no status, so at most one row gets
  // here.
  const secretOf = async ({ id }: Row) => (await backend.call('functions/v1/link-address', { kind, id })).secret!
  return Promise.all(found.map(async (row) => ({ id: await secretOf(row) })))
}

async function addressesOf(route: string, backend: Backend, request: APIRequestContext): Promise<string[]> {
  const project = projects[route]
  if (project) {
    const [name, query] = project
    // One project is enough to open an editor, giving something like '/create/sheet?id=' with the
    // id behind it. With no project the list is empty, and `findPlaces` reports the route.
    return (await backend.read(query)).slice(0, 1).map(({ id }) => `${route}?${name}=${id}`)
  }
  // Has to come before the test for a colon: a prefix such as '/p/i/' has none, and would be
  // returned without its secret.
  if (isForVisitors(route)) return (await rowsOf(route, backend, request)).map(({ id }) => route + id)
  if (!route.includes(':')) return [route.replace('/*', '')]
  // Each parameter takes the column of its own name, or else `id`. In '/brand/portals/:kind/:id'
  // the kind comes from the row's `kind`, while '/finance/bank/:accountId' finds no `accountId`
  // and takes the `id`.
  return (await rowsOf(route, backend, request)).map((row) =>
    route.replace(/:(\w+)/g, (_, name) => row[name] ?? row.id),
  )
}

/**
 * Both the address that signs in for the platform's records and the value of `as` by which
 * `findPlaces` chooses between the two backends, so the two uses have to stay the same.
 */
const operator = 'operator@zorvex.example'

/** The website about the product, with one page of each kind. */
const website = [
  '/en',
  '/he/compare',
  '/platform',
  '/products/invoicing',
  '/category/crm',
  '/compare/helpdesk/shared-inbox-vs-zorvex',
  '/replace/invoicing/spreadsheet-invoicing',
  '/industries/shops',
  '/everything',
  '/contact',
  '/roi',
  '/enterprise/terms',
  '/privacy',
  '/blog/begin-with-one-tool',
]

/**
 * The first match decides: '/privacy' is the visitor's by the website list,
 * '/super-admin/apps/:slug' the operator's, '/p/i/' the visitor's, and '/finance/bills/:id' is
 * left to maya.
 */
function openedBy(route: string): Place['as'] {
  if (website.includes(route)) return 'visitor'
  if (/^\/(super-admin|gateway)/.test(route)) return operator
  return isForVisitors(route) || /^\/(auth|email-confirmed)/.test(route) ? 'visitor' : 'maya'
}

/**
 * Holds the promise and not the finished list, so calls that overlap wait for the same reading of
 * the routes.
 */
let offered: Promise<string[]> | undefined

/** The addresses of some of the routes that features offer, with records and links of the sample: new pages take part by being there. */
export async function findPlaces(request: APIRequestContext, isWanted: (index: number) => boolean): Promise<Place[]> {
  const backend = await backendOf(request, 'maya@halden.example')
  const platform = await backendOf(request, operator, true)
  offered ??= offeredPaths().then((paths) => [...paths, ...website])
  // The index counts through the whole list, before the passed routes are left out. Callers can
  // thus share the routes out, one taking the even and another the odd ones, without an overlap,
  // as long as the list has the same order for each.
  const routes = (await offered).filter((route, index) => isWanted(index) && !passed.test(route))
  const places = await Promise.all(
    routes.map(async (route) => {
      const source = openedBy(route) === operator ? platform : backend
      // Both unfilled routes have a parameter but no entry in the tables, so `rowsOf` would throw
      // for them.
      const addresses = unfilled.includes(route) ? [] : await addressesOf(route, source, request)
      // A gap in the sample is only reported and doesn't fail the run, unlike a route without an
      // entry.
      if (addresses.length === 0) console.log(`The sample has no record for ${route}`)
      return addresses.map((address, at) => ({ address, at, as: openedBy(route) }))
    }),
  )
  // Visitors come first, as nobody is signed in yet, and editors last, which ask before somebody leaves. Records of one
  // kind never follow each other.
  const turnOf = ({ address, at }: Place) => (address.includes('?') ? 99 : at)
  // The names are compared in reverse: 'visitor', then the operator, then 'maya'. Within one
  // person all addresses with `at` 0 come first, then those with 1, so three states of an invoice
  // are spread over three rounds. Equal turns keep the order of the routes, as the sort is stable.
  return places.flat().toSorted((one, other) => other.as.localeCompare(one.as) || turnOf(one) - turnOf(other))
}
