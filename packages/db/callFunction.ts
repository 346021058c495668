import { backendClient } from './backendClient'
import { errorMessageOf, readEdgeFunctionError, refusal } from './backendError'
import type { Json } from './database.types'
import type { Functions } from './functions.types'
import { jsonObject } from './jsonObject'
import { noteMissingConnection, type MissingConnection } from './missingConnections'
import { refusalWords } from './refusalWords'

/** What remains of a value on its way as JSON. */
type Sent<Value> = Value extends Json
  ? Value
  : Value extends Date
    ? string
    : Value extends object
      ? { -readonly [Name in keyof Value]: Sent<Value[Name]> }
      : Value

type FieldsOf<Answer> = Answer extends unknown ? keyof Answer : never

/** Every field can be asked for, also where only some of the possible answers have it. */
type AnyOf<Answer, Fields extends PropertyKey = FieldsOf<Answer>> = Answer extends unknown
  ? Answer & { [Name in Exclude<Fields, keyof Answer>]?: undefined }
  : never

/** Every outside service has the same function under its own name, such as "google-oauth". */
export type FunctionName = keyof Functions | `${string}-oauth`

/** What an edge function answers, unless it sends a file. */
export type FunctionAnswer<Name extends FunctionName> = AnyOf<
  Sent<Exclude<Awaited<ReturnType<Functions[Name extends keyof Functions ? Name : 'service-oauth']>>, Response>>
>

/** Some functions say in an answer what they could not do. People read that in their own language, as they do refusals. */
async function inReadersWords(answer: unknown): Promise<unknown> {
  const words: unknown = Object(answer).error
  if (typeof words !== 'string' || !refusalWords.translate) return answer
  return { ...Object(answer), error: await refusalWords.translate(words).catch(() => words) }
}

/**
 * Calls an edge function as the signed-in person. What it refuses becomes an error in its own words, whose cause is the
 * answer. With `field` only that part of the answer comes back: a function that does several things has one for each.
 */
export async function callFunction<Name extends FunctionName>(name: Name, body: object): Promise<FunctionAnswer<Name>>
export async function callFunction<Name extends FunctionName, Field extends keyof FunctionAnswer<Name>>(
  name: Name,
  body: object,
  field: Field,
): Promise<Exclude<FunctionAnswer<Name>[Field], undefined>>
export async function callFunction(name: FunctionName, body: object, field?: string): Promise<unknown> {
  const { data, error } = await backendClient.functions.invoke<Record<string, unknown>>(name, { body })
  if (!error) return inReadersWords(field ? data?.[field] : data)
  const { body: said, status } = await readEdgeFunctionError(error)
  if (!status) throw error
  const words = errorMessageOf(said, '')
  const { connect } = jsonObject(said as Json) as { connect?: MissingConnection }
  if (connect) noteMissingConnection(words, connect)
  throw Object.assign(status === 500 ? new Error(words) : refusal(words), { cause: error })
}
