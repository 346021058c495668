import { backendClient } from './backendClient'
import { errorMessageOf, readEdgeFunctionError, refusal } from './backendError'

/** Calls an edge function as the signed-in person. What it refuses becomes an error in its own words. */
export async function callFunction<Answer>(name: string, body: object): Promise<Answer> {
  const { data, error } = await backendClient.functions.invoke<Answer>(name, { body })
  if (!error) return data as Answer
  const { body: said, status } = await readEdgeFunctionError(error)
  if (!status) throw error
  const words = errorMessageOf(said, '')
  throw status === 500 ? new Error(words) : refusal(words)
}
