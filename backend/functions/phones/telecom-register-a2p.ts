/*
 * Checks a company's details and starts its registration for texting as a job that runs later.
 * Missing details, and a registration that is under way or approved, end the request before
 * anything is ordered. Otherwise `orderWith` surrounds one database step that sets the row to
 * pending and queues the job.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { type BusinessProfile, missingFields } from '~/packages/core/phones/businessProfile'
import { orderWith, takeBack } from './provider/mayOrder'
import { hasProvider } from './provider/providerAccount'
import { requireAdministrator } from './provider/requireAdministrator'

const request = v.object({ workspaceId: v.pipe(v.string(), v.uuid()) })

/** Asks the carriers to let a company send texts to the United States, or names what they still have to be told. */
export default edgeFunction(async (call) => {
  const { workspaceId } = await readBody(call.request, request)
  await requireAdministrator(call, workspaceId)
  const [profile] = await call.asService((sql) =>
    sql.query<BusinessProfile>('select * from tenant_telecom_kyc where workspace_id = $1', [workspaceId]),
  )
  // A workspace without a row passes undefined on. Gaps are an ordinary answer, not an error, so
  // that the page can name the fields.
  const missing = missingFields(profile)
  if (missing.length > 0) return { ok: false, error: 'kyc_incomplete' as const, missingFields: missing }
  if (!hasProvider() || !process.env.TWILIO_BUSINESS_PROFILE)
    throw new FunctionProblem(503, 'Registering for SMS is not connected')
  const [known] = await call.asService((sql) =>
    sql.query(`select from telecom_registrations where workspace_id = $1 and a2p_status in ('pending', 'approved')`, [
      workspaceId,
    ]),
  )
  if (known) return { ok: true }
  await orderWith(call.backend.database, workspaceId, { what: 'registration' }, (agreed) =>
    call.asService(async (sql) => {
      // What was refused begins anew, with the details of now. What is under way or done stays.
      const [begun] = await sql.query(
        `insert into telecom_registrations as r (workspace_id, a2p_status) values ($1, 'pending')
         on conflict (workspace_id) do update set a2p_status = 'pending', problem = null, steps = '{}'
         where r.a2p_status in ('none', 'rejected', 'failed') returning id`,
        [workspaceId],
      )
      // The look at `known` takes no lock, so two requests can both get this far. The second finds
      // the row pending, gets no id back and returns its order, so one job is queued and one order
      // stands.
      if (begun) await runLater(sql, 'register-texting', { workspace_id: workspaceId }, { key: workspaceId })
      else await takeBack(sql, workspaceId, agreed)
    }),
  )
  return { ok: true }
})
