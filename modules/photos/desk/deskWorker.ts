/*
 * Runs one desk in a worker: each order goes to it, and its answer, or the error as text, returns
 * under the same id.
 */
import { Desk } from './Desk'
import type { DeskAnswer, DeskNews, DeskOrder } from './deskOrders'

const tell = (news: DeskNews, transfer: Transferable[] = []) => postMessage(news, { transfer })
const desk = new Desk(tell)

addEventListener('message', ({ data: { id, order } }: MessageEvent<{ id: number; order: DeskOrder }>) => {
  desk.take(order).then(
    (answer) => tell({ kind: 'answer', id, answer }),
    (error: unknown) => tell({ kind: 'answer', id, answer: { problem: String(error) } satisfies DeskAnswer }),
  )
})
