import * as v from 'valibot'
import type { Backend } from '~/backend/server/backend'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { isFunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

/** A bank takes days for a transfer, and the call that tells of it can get lost. */
const asksAgainAfter = 6 * 3_600_000

type Orders = {
  /** The file of the job. */
  name: string
  /** Ends an order that nobody pays. Answers whether its payment may still arrive. */
  settle: (backend: Backend, id: string) => Promise<boolean>
  /** The statement that gives its goods back. */
  release: string
}

/** Ends orders once the time for paying is over: each is paid then, or its goods are there for others. */
export const settlingJob = ({ name, settle, release }: Orders) =>
  job(v.object({ id: v.string() }), async ({ id }, { backend, finish }) => {
    try {
      if (!(await settle(backend, id))) return
    } catch (error) {
      if (error instanceof ConnectionProblem && error.trouble === 'missing') {
        // Without a key nobody can pay any more.
        await finish((sql) => sql.query(release, [id]))
        return
      }
      // A key that is refused is connected again one day: until then nobody knows whether this was paid.
      if (!isFunctionProblem(error) || error.status >= 500) throw error
    }
    const at = new Date(Date.now() + asksAgainAfter)
    await finish((sql) => runLater(sql, name, { id }, { at, key: id }))
  })
