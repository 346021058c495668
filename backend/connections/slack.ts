import { createHmac, timingSafeEqual } from 'node:crypto'
import { outsideService, type ServiceCall } from '~/backend/server/connections/outsideService'

const bearer = (token = '') => ({ authorization: `Bearer ${token}` })

const accountFields = { id: 'team_id', name: 'team' }

type Event = { type?: string; challenge?: string; event_id?: string }

/** Commands that people type there come as a form, and are for nobody here. */
const read = ({ headers, body }: ServiceCall): Event =>
  headers.get('content-type')?.includes('json') ? JSON.parse(body) : {}

export default outsideService({
  title: 'Slack',
  category: 'Team Communication',
  connectedBy: ['workspace'],
  hosts: ['slack.com', 'files.slack.com'],
  consent: {
    settings: 'SLACK',
    authorizeUrl: 'https://slack.com/oauth/v2/authorize',
    tokenUrl: 'https://slack.com/api/oauth.v2.access',
    scopes: ['team:read'],
    account: (token) => ({ url: 'https://slack.com/api/auth.test', headers: bearer(token) }),
    accountFields,
    withdraw: ({ access }) => ({ url: 'https://slack.com/api/auth.revoke', method: 'POST', headers: bearer(access) }),
    withdrawPlace: 'https://slack.com/apps/manage',
  },
  key: {
    fields: [{ name: 'token', label: 'Bot token' }],
    headers: ({ token }) => bearer(token),
    trialUrl: 'https://slack.com/api/auth.test',
    accountFields,
  },
  calls: {
    isGenuine({ headers, body }, secret, now) {
      const time = headers.get('x-slack-request-timestamp') ?? ''
      const expected = Buffer.from(`v0=${createHmac('sha256', secret).update(`v0:${time}:${body}`).digest('hex')}`)
      const given = Buffer.from(headers.get('x-slack-signature') ?? '')
      const isRecent = Math.abs(now.getTime() / 1000 - Number(time)) < 300
      return isRecent && given.length === expected.length && timingSafeEqual(given, expected)
    },
    idOf: (call) => read(call).event_id,
    answer(call) {
      const { type, challenge } = read(call)
      return type === 'url_verification' ? { challenge } : undefined
    },
  },
  isRefusal: ({ ok, error }) => ok === false && /^(invalid_auth|token_\w+|account_inactive)$/.test(String(error)),
})
