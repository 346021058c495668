/** An article in the language of whoever asks. */
export type HelpText = { id: string; title: string; text: string }

/** Words that every question has. */
const common = new Set(
  'the and for you your are can how does what where when who why which with from into have has this that there not but was will run use get'.split(
    ' ',
  ),
)

/** The words that carry a question, without their endings. */
export function wordsOf(text: string): string[] {
  const words = text.toLowerCase().match(/\p{L}{3,}/gu) ?? []
  return words.filter((word) => !common.has(word)).map((word) => word.replace(/(ing|ed|es|s)$/, ''))
}

/** The articles that speak of what is asked, the closest first. */
export function findArticles(question: string, articles: HelpText[]): HelpText[] {
  const asked = new Set(wordsOf(question))
  const scoreOf = (article: HelpText) => {
    const title = new Set(wordsOf(article.title))
    const answer = new Set(wordsOf(article.text))
    return [...asked].reduce((sum, word) => sum + (title.has(word) ? 3 : 0) + (answer.has(word) ? 1 : 0), 0)
  }
  return articles
    .map((article) => ({ article, score: scoreOf(article) }))
    .filter(({ score }) => score > 1)
    .toSorted((a, b) => b.score - a.score)
    .map(({ article }) => article)
}
