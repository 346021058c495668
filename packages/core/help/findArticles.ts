import { wordPieces } from '~/packages/core/languages/wordPieces'

/** An article in the language of whoever asks. */
export type HelpText = { id: string; title: string; text: string }

/** Words that every question has. */
const common = new Set(
  'the and for you your are can how does what where when who why which with from into have has this that there not but was will run use get'.split(
    ' ',
  ),
)

/** The words that carry a question, without their endings. */
export const wordsOf = (text: string): string[] =>
  wordPieces(text)
    .filter((word) => !common.has(word))
    .map((word) => word.replace(/(ing|ed|es|s)$/, ''))

/** The articles that speak of what is asked, the closest first. */
export function findArticles(question: string, articles: HelpText[]): HelpText[] {
  const read = articles.map((article) => ({
    article,
    title: new Set(wordsOf(article.title)),
    answer: new Set(wordsOf(article.text)),
  }))
  // Words that stand nearly everywhere are the small ones of another language.
  const asked = [...new Set(wordsOf(question))].filter(
    (word) => read.length < 5 || read.filter(({ answer }) => answer.has(word)).length <= read.length / 2,
  )
  return read
    .map(({ article, title, answer }) => ({
      article,
      score: asked.reduce((sum, word) => sum + (title.has(word) ? 3 : 0) + (answer.has(word) ? 1 : 0), 0),
    }))
    .filter(({ score }) => score > 1)
    .toSorted((a, b) => b.score - a.score)
    .map(({ article }) => article)
}
