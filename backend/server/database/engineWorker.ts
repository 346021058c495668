import { parentPort, workerData } from 'node:worker_threads'
import { openEngine } from './engine'
import type { Answer, Call } from './engineAside'

const engine = await openEngine(workerData.folder, workerData.program)
const answer = (message: Answer) => parentPort?.postMessage(message)

function handle(call: Call): Promise<unknown> {
  if (call.kind === 'query') return engine.query(call.statements)
  if (call.kind === 'script') return engine.script(call.text)
  if (call.kind === 'finish') return engine.finish(call.how)
  if (call.kind === 'close') return engine.close()
  const { channel } = call
  return engine.listen(channel, (payload) => answer({ channel, payload }))
}

let last: Promise<void> = Promise.resolve()

parentPort?.on('message', ({ id, call }: { id: number; call: Call }) => {
  last = last
    .then(() => handle(call))
    .then(
      (result) => answer({ id, result }),
      // What a database error says beside its message would be lost on the way.
      ({ message, code, detail, hint }) => answer({ id, problem: { message, code, detail, hint } }),
    )
})
answer({ id: 0 })
