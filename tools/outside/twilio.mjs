/** Carries telephone calls. It keeps what was said in them. */
export default {
  answers: { 'api.twilio.com': undefined },
  receive: ({ headers }) => (headers.authorization?.startsWith('Basic ') ? { body: 'hello' } : { status: 401 }),
}
