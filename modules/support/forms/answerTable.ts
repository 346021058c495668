/*
 * Turns the answers to a form into rows of text, headed by the time of sending and the questions.
 */
import { choicesOf, type ContactFormField } from '~/packages/core/forms/contactForm'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

type Question = Pick<ContactFormField, 'key' | 'label'>
type Answered = { created_at: string; data: Json }

/** What people have sent, with a column for each question, also for those that the form asked before. */
export function answerTable(
  answers: Answered[],
  questions: Question[],
  words: { sentAt: string; yes: string },
): string[][] {
  // For a repeated key the first question wins, with its label. Questions that no answer contains
  // get no column.
  const columns = questions.filter(
    ({ key }, place) =>
      questions.findIndex((one) => one.key === key) === place &&
      answers.some(({ data }) => jsonObject(data)[key] !== undefined),
  )
  const write = (value: unknown) => (value === true ? words.yes : choicesOf(jsonText(value)).join(', '))
  // The Swedish locale writes year-month-day hour:minute:second with padded digits, so 16
  // characters end after the minutes, in local time.
  return [
    [words.sentAt, ...columns.map(({ key, label }) => label || key)],
    ...answers.map(({ created_at, data }) => [
      new Date(created_at).toLocaleString('sv').slice(0, 16),
      ...columns.map(({ key }) => write(jsonObject(data)[key])),
    ]),
  ]
}
