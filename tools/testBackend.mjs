import { buildBackend } from './buildBackend.mjs'
import { runBackend } from './runBackend.mjs'
import { samplePassword } from './startBackend.mjs'

/** One backend for the whole test run; each test file signs up its own people. */
export default async function setup() {
  if (!process.env.BACKEND_IS_BUILT) await buildBackend()
  const backend = await runBackend()
  process.env.TEST_BACKEND = backend.address
  process.env.VITE_BACKEND_URL = backend.address
  process.env.TEST_SERVICE_KEY = backend.serviceKey
  process.env.SAMPLE_PASSWORD = samplePassword
  return backend.stop
}
