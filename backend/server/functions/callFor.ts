import { actFor } from '~/backend/server/automations/actFor'
import { service } from '~/backend/server/database/database'
import type { JobCall } from '~/backend/server/jobs/job'
import type { FunctionCall } from './edgeFunction'

/**
 * What functions work with, where a job does their work: under the rights that this person has by now, or without a person as
 * the backend. Files are stored by the backend, so ask for the person's right before.
 */
export function callFor(
  personId: string | null,
  { asService, backend }: Pick<JobCall, 'asService' | 'backend'>,
): FunctionCall {
  return {
    request: new Request(backend.address),
    userId: personId,
    from: '',
    caller: service,
    asService,
    asCaller: (work) =>
      personId
        ? actFor(backend.database, { personId, automations: [], work, afterwards: async (_, result) => result })
        : asService(work),
    backend,
  }
}
