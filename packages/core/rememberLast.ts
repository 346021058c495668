/**
 * Keeps the last answer for as long as the question is the same. For what many places of a page ask at once, such as the
 * rights of the person: it is worked out once, whoever asks.
 */
export function rememberLast<Question extends unknown[], Answer>(find: (...question: Question) => Answer) {
  let last: { question: Question; answer: Answer } | undefined
  return (...question: Question): Answer => {
    const isSame = last?.question.every((part, index) => Object.is(part, question[index]))
    if (!last || !isSame) last = { question, answer: find(...question) }
    return last.answer
  }
}
