/*
 * Chooses what is said during the wait from the words of the question: a fixed first message, one
 * for each topic that matches, and a fixed last one.
 */
import { text, type Text } from '~/packages/core/text'

/**
 * Messages come in the order of these rows, not of the words: “Email a contact about the design”
 * gives customers, design, email. The patterns are in lower case without the `i` flag, so they
 * rely on the question being lowered first.
 */
const topics: [words: RegExp, message: Text][] = [
  [/\b(team|invite|member|permission|role)\b/, text('help:thinking.team', 'Checking your team…')],
  [/\b(deal|crm|customer|contact|pipeline|sales)\b/, text('help:thinking.customers', 'Looking at your customers…')],
  [/\b(design|template|brand|asset|logo|colou?r)\b/, text('help:thinking.design', 'Looking at your design tools…')],
  [/\b(payroll|hr|leave|employee|salary)\b/, text('help:thinking.hr', 'Checking HR setup…')],
  [/\b(meeting|calendar|notetaker|zoom|google meet)\b/, text('help:thinking.meetings', 'Checking your meetings…')],
  [/\b(ai|gpt|claude|model|gemini)\b/, text('help:thinking.ai', 'Looking at your AI usage…')],
  [/\b(email|campaign|newsletter|marketing|automation)\b/, text('help:thinking.email', 'Checking your email setup…')],
  [
    /\b(connect|api|stripe|google|microsoft|integrat\w*)\b/,
    text('help:thinking.integrations', 'Looking at your integrations…'),
  ],
]

/** What is said while an answer is drafted, one after the other. */
export function thinkingMessagesFor(question: string): Text[] {
  // Without this, “Email” at the start of a sentence would match no topic.
  const asked = question.toLowerCase()
  return [
    text('help:thinking.first', 'Thinking…'),
    ...topics.filter(([words]) => words.test(asked)).map(([, message]) => message),
    text('help:thinking.last', 'Drafting an answer…'),
  ]
}
