/** The texts of a namespace by their keys, several forms with their names. */
export type TextFile = Record<string, string>

/** Each release has addresses of its own for its texts, so that browsers keep them. The document names it. */
const release = () => document.querySelector<HTMLMetaElement>('meta[name="texts"]')?.content ?? ''

/** Where the build has put the texts of a language. */
export async function fetchTexts(language: string, namespace: string): Promise<TextFile> {
  const answer = await fetch(`/locales/${language}/${namespace}.json?v=${release()}`)
  if (!answer.ok) throw new Error(`The texts of "${namespace}" answered ${answer.status}`)
  return (await answer.json()) as TextFile
}

/** What builds pages, and tests, read them from the files themselves. */
export const textFiles = { read: fetchTexts }
