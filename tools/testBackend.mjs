import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { availableParallelism } from 'node:os'
import { buildBackend } from './buildBackend.mjs'
import { freeMemory } from './freeMemory.mjs'
import { runBackends } from './runBackend.mjs'
import { samplePassword } from './startBackend.mjs'
import { textTools } from './texts.mjs'

/** How many of the chosen test files speak with a backend. Those that only think start at once without one. */
async function countSpeaking({ vitest }) {
  const chosen = process.argv.slice(3).filter((word) => !word.startsWith('-'))
  const found = await Promise.all(vitest.projects.map((project) => project.globTestFiles(chosen)))
  const texts = await Promise.all(found.flatMap(({ testFiles }) => testFiles).map((file) => readFile(file, 'utf8')))
  return texts.filter((text) => /testPeople|TEST_BACKEND|SAMPLE_PASSWORD|preparedData|backendWithAi/.test(text)).length
}

/** A backend is busy with two threads. Each takes 0.7 GB, and as much again is left to what else runs. */
function countBackends({ vitest }, files) {
  if (process.env.DATABASE_URL) return 1
  const threads = Math.min(files, vitest.config.maxWorkers ?? availableParallelism() - 1)
  return Math.max(1, Math.min(Math.ceil(threads / 2), Math.floor(freeMemory() / 1.4)))
}

/** Backends for the whole test run; each test file signs up its own people. */
export default async function setup(project) {
  const files = await countSpeaking(project)
  if (files === 0) {
    if (!existsSync('.build/backend/texts')) (await textTools()).writeTexts('.build/backend/texts')
    return
  }
  if (!process.env.BACKEND_IS_BUILT) await buildBackend()
  const backends = await runBackends(countBackends(project, files))
  process.env.TEST_BACKENDS = JSON.stringify(backends.places)
  process.env.TEST_SERVICE_KEY = backends.serviceKey
  process.env.SAMPLE_PASSWORD = samplePassword
  return backends.stop
}
