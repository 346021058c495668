import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { fontRules } from './fontRules'
import { familiesIn } from './fontsBeside'

const usual = ['Golos Text', 'Funnel Display']
/** Letters that few texts need, in files of their own. */
const isForOthers =
  /latin-ext|cyrillic|greek|vietnamese|hebrew|arabic|thai|devanagari|bengali|tamil|telugu|gujarati|gurmukhi|kannada|malayalam|sinhala|khmer|lao|myanmar|georgian|armenian|ethiopic/

const files = new Map<string, Promise<string>>()

function asData(address: string): Promise<string> {
  const known = files.get(address)
  if (known) return known
  // After a failure the next picture asks anew.
  const reading = fetch(address).then(async (answer) => {
    if (!answer.ok) files.delete(address)
    return dataUrlOf(await answer.blob())
  })
  files.set(address, reading)
  reading.catch(() => files.delete(address))
  return reading
}

/** The fonts of a text, or of markup with its styles, as rules that need nothing else, as a picture is drawn of them. Nothing where they are not to be had. */
export async function fontRulesFor(text: string): Promise<string | undefined> {
  try {
    const rules = await fontRules(new Set([...usual, ...familiesIn(text)]), asData, (rule) => isForOthers.test(rule))
    return rules.join('\n')
  } catch (error) {
    console.warn('[thumbnail] fonts could not be read:', error)
    return undefined
  }
}
