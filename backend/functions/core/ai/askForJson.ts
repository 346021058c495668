import { jsonIn } from '~/packages/core/ai/jsonIn'
import * as v from 'valibot'
import type { ChatMessage, ChatPart } from '~/packages/core/ai/chatStyles'
import { askForWords } from './askForWords'
import type { Provider } from './provider'

type Question = {
  /** What to do, in our words alone. */
  task: string
  /** What it is about: records, words and pictures of people, which the task must not depend on. */
  data: string | ChatPart[]
  /** What is known of the company in whose name it is written. */
  facts?: ChatMessage[]
  most?: number
}

/** What the provider makes of some data, as the schema wants it; undefined for an answer of another form. */
export async function askForJson<T extends v.GenericSchema>(
  provider: Provider,
  { task, data, facts = [], most = 300 }: Question,
  schema: T,
): Promise<v.InferOutput<T> | undefined> {
  const messages = [...facts, { role: 'system' as const, content: task }, { role: 'user' as const, content: data }]
  const content = await askForWords(provider, messages, most)
  const read = v.safeParse(v.pipe(v.string(), v.parseJson(), schema), jsonIn(content, ['{', '}']))
  return read.success ? read.output : undefined
}
