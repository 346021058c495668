import { readFile } from 'node:fs/promises'
import { buildBackend } from './buildBackend.mjs'
import { runBackend } from './runBackend.mjs'
import { samplePassword } from './startBackend.mjs'

/** Whether the chosen test files speak with a backend. Those that only think start at once without one. */
async function isNeeded({ vitest }) {
  const chosen = process.argv.slice(3).filter((word) => !word.startsWith('-'))
  const found = await Promise.all(vitest.projects.map((project) => project.globTestFiles(chosen)))
  const texts = await Promise.all(found.flatMap(({ testFiles }) => testFiles).map((file) => readFile(file, 'utf8')))
  return texts.some((text) => /testPeople|TEST_BACKEND|SAMPLE_PASSWORD|preparedData/.test(text))
}

/** One backend for the whole test run; each test file signs up its own people. */
export default async function setup(project) {
  if (!(await isNeeded(project))) return
  if (!process.env.BACKEND_IS_BUILT) await buildBackend()
  const backend = await runBackend()
  process.env.TEST_BACKEND = backend.address
  process.env.VITE_BACKEND_URL = backend.address
  process.env.TEST_SERVICE_KEY = backend.serviceKey
  process.env.SAMPLE_PASSWORD = samplePassword
  return backend.stop
}
