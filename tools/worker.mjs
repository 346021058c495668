import { installPackages } from './install.mjs'

installPackages()
const { buildBackend } = await import('./buildBackend.mjs')
// A folder of its own: a server may run from the other one.
await buildBackend('.build/worker')
await import('../.build/worker/worker.js')
