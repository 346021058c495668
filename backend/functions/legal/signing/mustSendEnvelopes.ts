import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Refuses whoever may not send the envelope: they have to see it and to contribute. */
export async function mustSendEnvelopes(call: FunctionCall, id: string): Promise<void> {
  const [may] = await call.asCaller((sql) =>
    sql.query(
      `select from inkvalor_envelopes where id = $1 and workspace_id in (select my_workspaces('esignature', 'contribute'))
         and metadata ->> 'source_type' is distinct from 'proposal'`,
      [id],
    ),
  )
  if (!may) throw new FunctionProblem(403, 'You may not send this envelope')
}
