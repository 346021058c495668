/*
 * Fills the usage figures of the platform: AI requests, a connected application with its token and
 * jobs, card visits and wallet passes. `rows` expands each line of `uses` into as many log entries
 * as it has `times`, spread over thirty days. `afterwards` inserts what needs the database itself,
 * either its clock or the id of a card that is already there. Cards therefore have to exist before
 * `afterwards` runs.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/**
 * `input` and `output` are the tokens of a single request, and `times` is the number of log rows
 * made from the line.
 */
type Use = [
  /** None for an application of the platform. */
  company: string | null,
  feature: string,
  service: string,
  model: string,
  times: number,
  input: number,
  output: number,
  step?: string,
]

/** What the companies asked AI for in thirty days, with the tokens of one request. */
const uses: Use[] = [
  ['Halden Ceramics', 'webchat-ai', 'chat', 'text-large', 60, 1_840, 310],
  ['Halden Ceramics', 'mail-ai', 'chat', 'text-small', 41, 1_210, 240],
  ['Halden Ceramics', 'process-recording', 'transcription', 'text-large', 9, 9_800, 1_700],
  ['Halden Ceramics', 'generate-image', 'image', 'imagen-4', 14, 120, 0],
  ['Halden Ceramics', 'run-automation', 'chat', 'text-small', 22, 640, 80, 'ai_decision'],
  ['Fjordlys Bakery', 'webchat-ai', 'chat', 'text-small', 35, 980, 190],
  ['Taller Ruiz', 'translate-text', 'chat', 'text-small', 12, 720, 700],
  [null, 'ai-gateway', 'chat', 'text-large', 26, 1_284, 212],
]
/**
 * This one name ties together the usage rows without a company, the session, the service token and
 * the jobs.
 */
const application = 'Kiln Log'
/** Of a million tokens, asked and answered, in dollars. */
const prices: Record<string, [number, number] | undefined> = { 'text-large': [3, 15], 'text-small': [0.2, 0.8] }

/**
 * Null stays null, which marks a request that belongs to no workspace. For the others the name has
 * to be written exactly as where the workspace is made, since the id is derived from it.
 */
const workspaceOf = (company: string | null) => company && (company === 'Halden Ceramics' ? halden : sampleId(company))

/** The latest jobs of that application, in minutes before this one, with the seconds that they took. */
const jobs: [type: string, model: string, minutes: number, seconds: number, problem?: string][] = [
  ['chat', 'text-large', 25, 4.2],
  ['chat', 'text-large', 49, 3.1],
  ['transcription', 'text-large', 190, 21],
  ['chat', 'text-large', 240, 0.8, 'The provider answered 503'],
  ['embeddings', 'text-small', 1500, 1.4],
]

/**
 * Four visitors make these six rows: `a` looks at the card, adds the contact on the same day, and
 * had been there five days earlier. Adding a contact carries no device.
 */
const visits: [action: string, device: string | null, visitor: string, day: number][] = [
  ['view', 'mobile', 'a', -1],
  ['add_contact', null, 'a', -1],
  ['view', 'mobile', 'b', -3],
  ['view', 'desktop', 'c', -3],
  ['view', 'mobile', 'a', -6],
  ['view', 'tablet', 'd', -8],
]

/**
 * A problem is given for the failed pass alone. The others store null as their error message.
 */
const passes: [type: string, status: string, day: number, problem?: string][] = [
  ['apple', 'success', -2],
  ['google', 'success', -5],
  ['apple', 'failed', -6, 'The certificate has run out'],
  ['google', 'fallback', -9],
]

/** How the platform was used, for the people who run it. */
export default sample({
  rows: (start) => ({
    ai_usage_log: uses.flatMap(([company, feature, service, model, times, tokens_input, tokens_output, action_type]) =>
      Array.from({ length: times }, (_, time) => {
        // The image model has no price here, so its rows get a null cost instead of zero. For the
        // first line of `uses`, one request costs (1,840 * 3 + 310 * 15) / 1,000,000 = 0.01017
        // dollars.
        const price = prices[model]
        // Spreads the requests evenly from today back to at most 29 days ago. Of 60 requests, 0
        // and 1 fall on today and 59 on day -29. Today comes out as negative zero, which still
        // equals 0 in the check below.
        const day = -Math.floor((time * 30) / times)
        // Those of today lie before most people come.
        const hour = day === 0 ? '06' : String(8 + (time % 9)).padStart(2, '0')
        // Requests 11, 28 and 45 of a line fail, as far as it has that many. A failed one counts
        // no tokens, credits or cost.
        const success = time % 17 !== 11
        // The id holds company, feature and number, but not the model. Two lines in `uses` with
        // the same company and feature would thus produce the same ids.
        return {
          id: sampleId(`AI request ${company} ${feature} ${time}`),
          workspace_id: workspaceOf(company),
          feature,
          service,
          model,
          service_app_name: company === null ? application : null,
          action_type: action_type ?? null,
          tokens_input: success ? tokens_input : 0,
          tokens_output: success ? tokens_output : 0,
          credits: success ? tokens_input + tokens_output : 0,
          cost: price && success ? (tokens_input * price[0] + tokens_output * price[1]) / 1_000_000 : null,
          response_time_ms: 700 + ((time * 137) % 1900),
          success,
          error_message: success ? null : 'The provider answered 503',
          created_at: start.at(day, `${hour}:15`),
        }
      }),
    ),
    super_admin_app_sessions: [
      {
        app_id: application,
        instance_url: 'https://kiln.zorvex.example',
        last_active_at: start.at(-1, '16:20'),
        session_metadata: { sdk_version: '1.4.0', capabilities: ['firings', 'alarms'] },
      },
    ],
  }),
  async afterwards(sql, start) {
    // Nobody has this token: it only stands for one.
    await sql.query(
      `insert into service_tokens (name, token_hash, permissions, expires_at, last_used_at)
       values ($1, gen_random_uuid()::text, '{"gateway": true}', now() + interval '61 days', now() - interval '25 minutes')`,
      [application],
    )
    // The minutes count back from the database's `now()`, not from `start`. The newest job began
    // 25 minutes ago, just when the token was last used.
    for (const [type, model, minutes, seconds, problem] of jobs) {
      // `begun` is worked out once in the inner select, so that start and end share it: 4.2
      // seconds give an end 4.2 seconds later. The cast of `$6` tells Postgres its type, which `is
      // null` alone would leave open.
      await sql.query(
        `insert into ai_jobs (service_app_name, job_type, model, status, error_message, created_at, finished_at)
         select $1, $2, $3, case when $6::text is null then 'completed' else 'failed' end, $6, begun, begun + $5 * interval '1 second'
         from (select now() - $4 * interval '1 minute' as begun) job`,
        [application, type, model, minutes, seconds, problem ?? null],
      )
    }
    for (const [action, device, visitor, day] of visits) {
      // As an `insert ... select`, this adds nothing and raises no error when the workspace has no
      // card.
      await sql.query(
        `insert into card_views (card_id, action, device, viewer_ip_hash, created_at)
         select id, $2, $3, $4, $5 from digital_cards where workspace_id = $1 order by slug limit 1`,
        [halden, action, device, visitor, start.at(day, '10:20')],
      )
    }
    // On whichever card there is first: cards are made with the people.
    for (const [pass_type, status, day, problem] of passes) {
      // The same order by slug picks the same card as for the visits. The workspace is copied from
      // the card row, so the two cannot differ.
      await sql.query(
        `insert into wallet_pass_logs (workspace_id, card_id, pass_type, status, error_message, generated_at)
         select workspace_id, id, $2, $3, $4, $5 from digital_cards where workspace_id = $1 order by slug limit 1`,
        [halden, pass_type, status, problem ?? null, start.at(day, '12:40')],
      )
    }
  },
})
