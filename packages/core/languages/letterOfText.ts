import { textOf } from '~/packages/core/markup/textOf'
import { languageWritten } from './languageWritten'
import { letterIn, type Letter } from './letterIn'
import { textsHere } from './loadLanguage'

/** How a written text goes on: its title and what is added to it speak its own language, with the words of this namespace. */
export async function letterOfText(html: string, namespace: string): Promise<Letter> {
  const letter = letterIn(languageWritten(textOf(html)))
  return (await textsHere(letter.language, namespace)) ? letter : letterIn('en')
}
