/** Carries telephone calls. It keeps what was said in them, and knows which have ended. */
export default {
  answers: { 'api.twilio.com': undefined },
  receive({ headers }, path) {
    if (!headers.authorization?.startsWith('Basic ')) return { status: 401 }
    // Calls whose name says so have ended.
    if (/Calls\/.*ended.*\.json$/.test(path))
      return { body: { status: 'completed', end_time: 'Mon, 05 Jan 2026 09:01:30 +0000' } }
    return { body: path.includes('/Calls/') ? { status: 'in-progress', end_time: null } : 'hello' }
  },
}
