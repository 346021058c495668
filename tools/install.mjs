import { execFileSync, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { copyFileSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { usedReleases } from './releases.mjs'

const install = (folder) =>
  execFileSync('npm', ['ci', '--include=dev', '--no-fund', '--no-audit', '--loglevel=error'], {
    cwd: folder,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })

/** A server that runs from a release keeps the packages that it was started with, which it finds there first. */
function installBeside(release) {
  const draft = '.build/packages'
  rmSync(draft, { recursive: true, force: true })
  mkdirSync(draft, { recursive: true })
  for (const file of ['package.json', 'package-lock.json', '.npmrc']) copyFileSync(file, join(draft, file))
  install(draft)
  renameSync('node_modules', join(release, 'node_modules'))
  renameSync(join(draft, 'node_modules'), 'node_modules')
  rmSync(draft, { recursive: true, force: true })
}

/** Installs the packages when the lock file asks for others than those that are here. */
export function installPackages() {
  const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  const mark = 'node_modules/.zorvex-lock'
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return
  console.log('Installing packages…')
  const served = usedReleases().find((release) => !existsSync(join(release, 'node_modules')))
  if (served && existsSync('node_modules')) installBeside(served)
  else install('.')
  mkdirSync('node_modules', { recursive: true })
  writeFileSync(mark, wanted)
}

// The first has no window to draw and starts in a fraction of the time.
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
const places = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:/Program Files/Google/Chrome/Application/chrome.exe',
]

function browserHere() {
  const found = names
    .map((name) => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim())
    .concat(places)
    .find((path) => path && existsSync(path))
  return process.env.CHROMIUM || found
}

/** The browser for the tests: an installed one, else a package of the system or the test tool's own download. */
export function findBrowser() {
  if (browserHere()) return browserHere()
  console.log('Installing a browser for the tests…')
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'ignore' })
    for (const name of names.slice(0, 2)) {
      spawnSync('apt-get', ['install', '-y', '-qq', name], { stdio: 'ignore' })
      if (browserHere()) return browserHere()
    }
  }
  const download = spawnSync('npx', ['playwright', 'install', 'chromium'], { stdio: 'inherit' })
  if (download.status === 0) return undefined
  throw new Error('The browser tests need Chromium. Install it, or set CHROMIUM to its path.')
}
