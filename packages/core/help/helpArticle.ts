import type { Text } from '~/packages/core/text'
import type { HelpAudience, HelpContext } from './helpAudience'

export type HelpTopic = 'start' | 'team' | 'customers' | 'work' | 'create' | 'account'

/** A button under an answer. */
export type HelpAction = { label: Text; href: string }

export type ByContext<Value> = Value | ((context: HelpContext) => Value)

/** One answer: read as a guide, and found by a question. */
export type HelpArticle = HelpAudience & {
  id: string
  /** Articles count up by tens, in the order in which people meet what they tell. */
  order: number
  topic: HelpTopic
  title: Text
  /** All of them must occur in a question that this answers. */
  patterns: RegExp[]
  /** Counts towards the choice between several answers. */
  priority?: number
  /** In Markdown. */
  answer: ByContext<Text>
  actions?: ByContext<HelpAction[]>
}
