import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf, readEdgeFunctionError } from '~/packages/db/backendError'
import type { JsonObject } from '~/packages/db/jsonObject'

/** On whose behalf the mail platform acts: the platform itself, or a workspace. */
export type VelmoraOperator = { model: string; zorvex_workspace_id: string | null; brand: string | null }

export class VelmoraMailError extends Error {
  readonly status: number

  constructor(message: string, status = 502) {
    super(message)
    this.name = 'VelmoraMailError'
    this.status = status
  }
}

const isFailure = (value: unknown): value is { error?: unknown; details?: unknown } =>
  typeof value === 'object' && value !== null

/** What an answer says of its failure. */
function problemIn(answer: unknown): string | undefined {
  if (!isFailure(answer) || !answer.error) return undefined
  const { error, details } = answer
  const [general, exact] = [errorMessageOf(error), errorMessageOf(details, '')]
  return exact && exact !== general ? `${general}: ${exact}` : general
}

/** One request to the mail platform. Its answer may tell of a failure, too. */
export async function invokeVelmoraMail(
  name: string,
  operator: VelmoraOperator,
  action: string,
  payload: JsonObject = {},
  fallback = 'Velmora Mail request failed',
): Promise<JsonObject> {
  const { data, error } = await backendClient.functions.invoke<JsonObject>(name, {
    body: { action, operator, ...payload },
  })
  if (error) {
    const { message, status, body } = await readEdgeFunctionError(error)
    throw new VelmoraMailError(problemIn(body) ?? (message || fallback), status)
  }
  const problem = problemIn(data)
  if (problem) throw new VelmoraMailError(problem)
  return data ?? {}
}
