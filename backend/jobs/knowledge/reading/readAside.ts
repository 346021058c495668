import { Worker } from 'node:worker_threads'
import { workerFile } from '~/backend/server/workerFile'
import { UnreadableFile } from './unreadableFile'

const longest = 2 * 60_000

type Told = { text: string } | { problem: string }

/** Reads a file in a thread of its own: a damaged one can neither hold up the server nor end it. */
export function readAside(file: Uint8Array<ArrayBuffer>, mimeType: string, name: string): Promise<string> {
  const worker = new Worker(workerFile('fileReader'), {
    workerData: { file, mimeType, name },
    transferList: [file.buffer],
    resourceLimits: { maxOldGenerationSizeMb: 768 },
  })
  return new Promise<string>((resolve, reject) => {
    const giveUp = () => reject(new UnreadableFile('The file is too large to be read'))
    const timer = setTimeout(giveUp, longest)
    worker.once('message', (told: Told) => {
      if ('text' in told) resolve(told.text)
      else reject(new UnreadableFile(told.problem))
    })
    worker.once('error', giveUp)
    worker.once('exit', () => clearTimeout(timer))
  }).finally(() => worker.terminate())
}
