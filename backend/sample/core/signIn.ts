/*
 * Sets up what surrounds signing in: people without a workspace, invitations and their mails, a
 * join link with a request, a second brand with its onboarding, and sessions on other devices. The
 * rows function supplies the plain tables, and afterwards writes the second factor, the sessions
 * and the outbox with SQL of its own. Both halves read the same invitations, and that is what
 * makes the link in a mail fit the hash in its row. The tokens are drawn when the module loads, so
 * both halves have to work from one load of it.
 */
import { randomUUID } from 'node:crypto'
import { invitationHash } from '~/backend/functions/auth/joining/invitations'
import { newSecret } from '~/backend/server/auth/oneTimeCodes'
import type { Message } from '~/backend/server/outbox/sendMessage'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/**
 * Made from the same name as in people.ts, so the invitations and the join link belong to her
 * account there.
 */
const maya = sampleId('Maya Okafor')

/** People with an account and no workspace: Hanna has yet to begin one, Emil has asked to join. */
const newcomers = [
  ['Hanna Vik', 'hanna@vik.example'],
  ['Emil Strand', 'emil@strand.example'],
] as const

/**
 * The token is held in the clear here because two forms of it are needed: its hash for the table
 * and the token itself for the link. sent is a day counted from the start.
 */
type Invitation = { email: string; status: string; sent: number; token: string }

/** Each start has tokens of its own; the mails in the outbox hold them. */
const invitations: Invitation[] = [
  { email: 'olga@halden.example', status: 'cancelled', sent: -9, token: randomUUID() },
  { email: 'jens@halden.example', status: 'pending', sent: -8, token: randomUUID() },
  { email: 'lina@halden.example', status: 'pending', sent: -1, token: randomUUID() },
]

/**
 * Stores just the hash of the token. An invitation runs out seven days after it was sent: sent on
 * day -8 it ended on day -1, though its status still says pending, while the one from day -1 is
 * open until day 6. The sample thus has a cancelled, an expired and an open one. The group id has
 * to be made from the same text as in workspaces.ts.
 */
const invitationRow = ({ email, status, sent, token }: Invitation, start: SampleStart) => ({
  id: sampleId(`Invitation to ${email}`),
  workspace_id: halden,
  created_by: maya,
  created_at: start.at(sent, '10:15'),
  email,
  role: 'editor',
  status,
  token_hash: invitationHash(token),
  expires_at: start.at(sent + 7, '10:15'),
  group_ids: [sampleId('Group Studio')],
})

/**
 * The words repeat what the row holds: the role of editor and the seven days until it expires.
 * Whoever changes one of these in invitationRow has to change the text too.
 */
const invitationMail = ({ email, token }: Invitation): Message => ({
  kind: 'mail',
  to: email,
  workspace_id: halden,
  isOfPlatform: true,
  subject: 'Maya Okafor invites you to Halden Ceramics',
  text: 'You are invited to work with Halden Ceramics in Zorvex, as an editor. The invitation is open for a week.',
  link: { label: 'Open invitation', href: `/auth/accept-invite?token=${token}` },
})

/**
 * Goes with the row in tervo_po_invitations for the same address. Its link carries no token,
 * unlike those to a workspace.
 */
const appInvitation: Message = {
  kind: 'mail',
  to: 'aiko@halden.example',
  subject: 'Help to look after Design',
  text: 'You know the app well. Would you answer for it as a developer?',
  link: { label: 'Open invitation', href: '/auth/accept-po-invite' },
}

/**
 * Shortened user agents for the devices below. Each keeps the words that tell the system and the
 * browser.
 */
const linux = 'Mozilla/5.0 (X11; Linux x86_64) Firefox'
const windows = 'Mozilla/5.0 (Windows NT 10.0) Chrome'
const mac = 'Mozilla/5.0 (Macintosh; Intel Mac OS X) Safari'
const iPhone = 'Mozilla/5.0 (iPhone) Mobile Safari'
const android = 'Mozilla/5.0 (Android 15; Mobile) Firefox'

/** Where Maya and Samir are signed in besides, in days from the start. Nobody holds the tokens of these. */
const devices = [
  { name: 'Maya Okafor', aal: 'aal1', agent: iPhone, city: 'Oslo', country: 'NO', since: -9, until: -1 },
  { name: 'Maya Okafor', aal: 'aal1', agent: linux, city: 'Oslo', country: 'NO', since: -6, until: -3 },
  { name: 'Maya Okafor', aal: 'aal1', agent: windows, city: 'Porto', country: 'PT', since: -2, until: -2 },
  { name: 'Samir Haddad', aal: 'aal2', agent: mac, city: 'Oslo', country: 'NO', since: -5, until: 0 },
  { name: 'Samir Haddad', aal: 'aal2', agent: android, city: 'Bergen', country: 'NO', since: -4, until: -1 },
]

export default sample({
  // Emil's request names the join link through the same id text as the link itself. That link asks
  // for approval, which is why there is a request to decide on, and the role he asks for is the
  // one the link gives. The preset for Glimmora names its flow by key, so onboarding_flow_key has
  // to stay equal to the flow_key of the first flow.
  rows: (start) => ({
    'auth.users': newcomers.map(([full_name, email]) => ({
      id: sampleId(full_name),
      email,
      encrypted_password: start.passwordHash,
      email_confirmed_at: start.at(-2, '16:20'),
      raw_user_meta_data: { full_name },
    })),
    workspace_invitations: invitations.map((invitation) => invitationRow(invitation, start)),
    workspace_invite_links: [
      {
        id: sampleId('Join link Kiln helpers'),
        workspace_id: halden,
        created_by: maya,
        name: 'Kiln helpers',
        code: 'kiln-helpers',
        role: 'viewer',
        require_approval: true,
        signup_heading: 'Help at the kilns',
        signup_subtext: 'For everyone who fires with us at the weekend.',
      },
    ],
    brand_registry: [
      {
        slug: 'glimmora',
        display_name: 'Glimmora',
        home_url: '/auth/login?brand=glimmora',
        css_class: 'brand-glimmora',
        accent_color: '#7a3e9d',
        portal_logo_url: '/images/glimmora-mark.svg',
        preserve_logo_color: false,
      },
    ],
    // The sister brand's people get these words once an operator switches its flow on.
    onboarding_flows: [
      {
        flow_key: 'glimmora_v2',
        display_name: 'Glimmora moves in',
        description: 'The way in for people who know Glimmora',
        is_system: true,
        definition: {
          version: 2,
          copy: {
            onboarding_v2_verify_signup_headline: 'One look into your mail',
            onboarding_v2_confirm_signup_success_headline: 'Welcome to your new studio',
            onboarding_v2_transition_signup_phase_2_title: 'Your studio',
          },
          moduleTiles: { source: 'preset-apps' },
        },
      },
      // Somebody tries out other words.
      {
        flow_key: 'glimmora_v2_copy',
        display_name: 'Glimmora moves in (copy)',
        description: 'The way in for people who know Glimmora',
        is_system: false,
        definition: {
          version: 2,
          copy: {
            onboarding_v2_verify_signup_headline: 'One look into your mail',
            onboarding_v2_confirm_signup_loading_headline_p2: 'Your studio is nearly ready',
            onboarding_v2_confirm_signup_loading_subcopy_p2:
              'We sent this link to {{email}}. One press, and you are in.',
            onboarding_v2_confirm_signup_success_headline: 'Welcome to your new studio',
            onboarding_v2_transition_signup_phase_2_title: 'Your studio',
          },
          variants: ['login', 'signup'],
          moduleTiles: { source: 'preset-apps' },
        },
      },
    ],
    app_presets: [
      {
        preset_key: 'glimmora',
        display_name: 'Glimmora',
        description: 'For studios that come from Glimmora',
        icon: 'sparkles',
        brand: 'glimmora',
        preset_source: 'system',
        app_ids: ['design', 'video', 'websites', 'brand-studio', 'assets', 'chat', 'email'],
        display_order: 30,
        resolve_by_brand: true,
        onboarding_flow_key: 'glimmora_v2',
        onboarding_flow_mode: 'preview',
      },
    ],
    tervo_po_invitations: [{ app_id: 'design', email: 'aiko@halden.example', role: 'developer' }],
    workspace_join_requests: [
      {
        workspace_id: halden,
        invite_link_id: sampleId('Join link Kiln helpers'),
        user_id: sampleId('Emil Strand'),
        email: 'emil@strand.example',
        requested_role: 'viewer',
        created_at: start.at(-1, '18:05'),
      },
    ],
  }),
  // The verified factor for Samir belongs to his sessions below: they stand at aal2, the level
  // reached with a second factor, while those of Maya stay at aal1. The secret is new on each run.
  async afterwards(sql, start) {
    // The outbox shows what this authenticator would.
    await sql.query(
      `insert into auth.mfa_factors (user_id, friendly_name, status, secret) values ($1, 'Phone', 'verified', $2)`,
      [sampleId('Samir Haddad'), newSecret()],
    )
    // The two clock times keep the order right even within one day: the session in Porto begins
    // and ends on day -2, created at 03:12 and refreshed at 05:40. With until before since, a
    // session would be refreshed before it existed.
    for (const { name, aal, agent, city, country, since, until } of devices) {
      await sql.query(
        `insert into auth.sessions (user_id, aal, user_agent, city, country, created_at, refreshed_at)
         values ($1, $2, $3, $4, $5, $6, $7)`,
        [sampleId(name), aal, agent, city, country, start.at(since, '03:12'), start.at(until, '05:40')],
      )
    }
    // Each invitation gets a mail, the cancelled one too, so its link can be tried as well. The
    // sending day is taken from the invitation rather than written again.
    const mails = [
      { message: appInvitation, sent: -2 },
      ...invitations.map((invitation) => ({ message: invitationMail(invitation), sent: invitation.sent })),
    ]
    // 10:15 is also the time at which invitationRow sets created_at, so a mail and its invitation
    // carry the same moment. The recipient is copied out of the message into a column of its own.
    for (const { message, sent } of mails) {
      await sql.query('insert into outbox.messages (recipient, message, sent_at) values ($1, $2, $3)', [
        message.to,
        message,
        start.at(sent, '10:15'),
      ])
    }
  },
})
