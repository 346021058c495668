/** Threads of tests, and of browsers, share the backends of a run evenly; each stays with its own. */
const places = JSON.parse(process.env.TEST_BACKENDS ?? '[]')
const thread = process.env.VITEST_POOL_ID ?? process.env.TEST_PARALLEL_INDEX
if (places.length > 0 && thread && !process.env.TEST_BACKEND) {
  const { address, mailPort } = places[thread % places.length]
  Object.assign(process.env, { TEST_BACKEND: address, VITE_BACKEND_URL: address, MAIL_IN_PORT: mailPort })
}
