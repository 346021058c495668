import { join } from 'node:path'
import { Worker, type WorkerOptions } from 'node:worker_threads'
import { oneInstance } from './oneInstance'

const built = oneInstance('build', () => ({ folder: '.build/backend' }))

/** Said by what the process starts from: the build may put all other code into any folder. */
export function findWorkersIn(folder: string): void {
  built.folder = folder
}

/** Where the build put a file. */
export const builtFile = (name: string) => join(built.folder, name)

/** Where the build put a program that runs beside the server. */
export const programFile = (program: string) => builtFile(`${program}.js`)

/**
 * Does work on something from outside in a thread of its own, which can neither hold up the server nor end it. Undefined: it
 * took longer than `longest` milliseconds, or more than the thread could bear.
 */
export function workAside<Told>(
  program: string,
  workerData: object,
  { longest, ...options }: { longest: number } & Pick<WorkerOptions, 'transferList' | 'resourceLimits'>,
): Promise<Told | undefined> {
  const worker = new Worker(programFile(program), { workerData, ...options })
  return new Promise<Told | undefined>((resolve) => {
    const giveUp = () => resolve(undefined)
    const timer = setTimeout(giveUp, longest)
    worker.once('message', resolve)
    worker.once('error', giveUp)
    worker.once('exit', () => {
      clearTimeout(timer)
      giveUp()
    })
  }).finally(() => worker.terminate())
}
