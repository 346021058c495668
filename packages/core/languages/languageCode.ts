import offered from '~/locales/offered.json'
import { customerLanguages } from './languageOptions'

const typedNames = new Map<string, string>()

/** The language that a file names: "de", "fr-CH", "Deutsch" or "allemand". */
export function languageCode(text: string): string | undefined {
  const words = text.trim().toLowerCase()
  if (typedNames.size === 0)
    for (const reader of ['en', ...offered.application])
      for (const { value, label } of customerLanguages(reader))
        typedNames.set(label.toLowerCase(), value).set(value.toLowerCase(), value)
  return typedNames.get(words) ?? typedNames.get(words.split(/[-_]/)[0]!)
}
