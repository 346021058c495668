import { spawn } from 'node:child_process'

/** Runs a command of the project to its end; gives back whether it went well, and what it said. */
export function run(command, env = {}) {
  const [name, ...args] = command.split(' ')
  const isNode = name === 'node'
  const file = isNode ? process.execPath : `node_modules/.bin/${name}`
  return new Promise((resolve) => {
    const child = spawn(file, isNode ? ['--import', './tools/endWithParent.mjs', ...args] : args, {
      env: { ...process.env, FORCE_COLOR: process.stdout.isTTY ? '1' : '0', ...env },
      shell: process.platform === 'win32' && !isNode,
      stdio: isNode ? ['ignore', 'pipe', 'pipe', 'ipc'] : ['ignore', 'pipe', 'pipe'],
    })
    let output = ''
    child.stdout.on('data', (text) => (output += text))
    child.stderr.on('data', (text) => (output += text))
    child.once('error', (error) => resolve({ isGood: false, output: error.message }))
    child.once('exit', (code) => resolve({ isGood: code === 0, output }))
  })
}
