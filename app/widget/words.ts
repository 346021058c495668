let known: Record<string, string> = {}

/** Takes the words in, by the English ones, that the server has for the language of the website. */
export function learnWords(words: Record<string, string> = {}): void {
  known = words
}

/** In the language of the website around the chat. */
export const inWordsOfSite = (english: string): string =>
  known[english] ??
  english.replace(/\n\nSource: ([^\n]+)$/, (whole, titles: string) =>
    known.Source ? `\n\n${known.Source}: ${titles}` : whole,
  )
