export default {
  consent: 'slack.com/oauth/v2/authorize',
  tokens: 'slack.com/api/oauth.v2.access',
  withdraw: 'slack.com/api/auth.revoke',
  answers: {
    'slack.com/api/auth.test': ({ email, name }) => ({ ok: true, team: name, team_id: `slack ${email}` }),
  },
  /** Slack refuses with the status of a success. */
  refusal: { status: 200, body: { ok: false, error: 'invalid_auth' } },
  /** A key that an administrator may have copied. */
  keys: { 'xoxb-good-kiln-4f2a': { email: 'kiln@slack.example', name: 'Halden Ceramics' } },
}
