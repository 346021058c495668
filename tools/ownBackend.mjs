/** Threads share the backends of a test run evenly; each stays with its own. */
const places = JSON.parse(process.env.TEST_BACKENDS ?? '[]')
if (places.length > 0 && !process.env.TEST_BACKEND) {
  const { address, mailPort } = places[process.env.VITEST_POOL_ID % places.length]
  Object.assign(process.env, { TEST_BACKEND: address, VITE_BACKEND_URL: address, MAIL_IN_PORT: mailPort })
}
