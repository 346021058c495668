import type { MediaCall, SessionDescription } from './mediaAnswer'
import { answerMediaCall, closeSession, openSession } from './mediaSessions'
import { showOnStage, watchStage } from './stages'

/**
 * Forwards sound and pictures between the people of a meeting, each of whom has one connection to here. It runs in a process of
 * its own: packets neither wait for the server nor hold it up.
 */
export type UnitTask =
  | { open: true }
  | { close: string }
  | { call: MediaCall }
  | { stage: string; presenters: string[]; offer?: SessionDescription }

async function perform(task: UnitTask): Promise<unknown> {
  if ('open' in task) return openSession()
  if ('close' in task) return closeSession(task.close)
  if ('stage' in task) {
    const { stage, presenters, offer } = task
    return offer ? watchStage(stage, presenters, offer) : showOnStage(stage, presenters)
  }
  return answerMediaCall(task.call)
}

process.on('message', ({ id, task }: { id: number; task: UnitTask }) => {
  perform(task).then(
    (told) => process.send?.({ id, told }),
    (error: unknown) =>
      process.send?.({
        id,
        told: { errorCode: 'unit', errorDescription: error instanceof Error ? error.message : '' },
      }),
  )
})
process.on('disconnect', () => process.exit())
// One broken packet or connection must not end the calls of all others.
process.on('uncaughtException', (error) => console.error('[meetings]', error.message))
process.on('unhandledRejection', (error) => console.error('[meetings]', error instanceof Error ? error.message : error))
// Whoever stops the server by the keyboard stops all its processes; this one ends with the server.
process.on('SIGINT', () => undefined)
