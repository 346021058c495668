import { execFileSync, spawn } from 'node:child_process'
import { mkdtemp, rm, symlink } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { bench } from '~/tools/bench'

/** Ends with whether the server told how to sign in. */
function untilReady(server: ReturnType<typeof spawn>): Promise<boolean> {
  return new Promise((tell) => {
    server.stdout?.on('data', (text) => String(text).includes('Sign in as') && tell(true))
    server.once('exit', () => tell(false))
  })
}

/** From `npm start` in a new clone of the last commit, whose packages are installed, until somebody can sign in. */
export default bench(async () => {
  const home = await mkdtemp(join(tmpdir(), 'zorvex-clone-'))
  try {
    execFileSync('git', ['clone', '--quiet', '--shared', '.', home])
    await symlink(resolve('node_modules'), join(home, 'node_modules'))
    const settings = { PORT: String(20_000 + Math.floor(Math.random() * 12_000)), DATA_DIR: join(home, '.data') }
    const start = performance.now()
    const server = spawn(process.execPath, ['tools/start.mjs'], { cwd: home, env: { ...process.env, ...settings } })
    const isReady = await untilReady(server)
    const time = performance.now() - start
    const ended = new Promise((tell) => server.once('exit', tell))
    if (isReady && server.kill()) await ended
    if (!isReady) throw new Error('A new clone does not start')
    return { 'The first start of a new clone, without installing (at most 54 s)': `${(time / 1000).toFixed(0)} s` }
  } finally {
    await rm(home, { recursive: true, force: true })
  }
})
