/** Reads every text aloud as the same short sound. Only the right key lets somebody in. */
export default {
  answers: { 'api.elevenlabs.io': undefined },
  receive: ({ headers }) =>
    headers['xi-api-key'] === 'kiln'
      ? { body: { spoken: true } }
      : { status: 401, body: { detail: 'invalid_api_key' } },
}
