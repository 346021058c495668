import type { ExtractedItem } from '~/packages/core/meetings/actionItem'
import { dayIn } from '~/packages/core/meetings/dayIn'

const decides =
  /\b(we(?:['’]ve| have)? (?:decided|agreed)|(?:it['’]?s|that['’]?s) (?:decided|settled)|let['’]?s go with|we['’]?ll go with|vi (?:har )?(?:bestemt|bestemte|blitt enige|ble enige)|da sier vi)(?![\p{L}])/iu
const asks = /\b(?:can|could|would|will) you\b|\bplease\b|(?<![\p{L}])(?:kan|kunne|vil) du(?![\p{L}])/iu
const followsUp =
  /\b(?:follow up|get back to|check (?:in )?with|ask (?:him|her|them)|come back to)\b|(?<![\p{L}])følge? opp(?![\p{L}])/iu
const promises =
  /\b(?:i['’]ll|i will|i['’]m going to|i am going to|we['’]ll|we will|we need to|we have to|we must|i need to|i have to)\b|(?<![\p{L}])(?:jeg skal|jeg må|vi skal|vi må)(?![\p{L}])/iu
const urgent = /\b(?:urgent|asap|immediately|right away|today)\b|(?<![\p{L}])(?:haster|med en gang|i dag)(?![\p{L}])/iu

/** Who is meant by "you": the name with which a sentence begins or ends. */
const addressedIn = (sentence: string) =>
  /^(\p{Lu}\p{L}+), /u.exec(sentence)?.[1] ?? /, (\p{Lu}\p{L}+)[?.!]?$/u.exec(sentence)?.[1] ?? null

/**
 * Sentences in which somebody promises, asks or decides, for copies without an AI. Each line begins with who said it, and a
 * colon.
 */
export function findItems(text: string, today: string): ExtractedItem[] {
  return text.split('\n').flatMap((line) => {
    const [, speaker = null, said = line] = /^([^:]{1,80}): (.*)$/.exec(line) ?? []
    const sentences = said.match(/[^.!?]+[.!?]*/g) ?? []
    return sentences.flatMap((part): ExtractedItem[] => {
      const sentence = part.trim()
      if (sentence.split(/\s+/).length < 4 || sentence.length > 400) return []
      const dueDate = dayIn(sentence, today)
      const priority = urgent.test(sentence) ? 'high' : 'medium'
      if (decides.test(sentence)) return [{ text: sentence, type: 'decision', priority, dueDate }]
      if (asks.test(sentence)) {
        const type = followsUp.test(sentence) ? 'follow-up' : 'task'
        return [{ text: sentence, type, priority, dueDate, assignee: addressedIn(sentence) }]
      }
      if (!promises.test(sentence)) return []
      const isOwn = /\b(?:i|i['’]ll|i['’]m)\b|(?<![\p{L}])jeg(?![\p{L}])/iu.test(sentence)
      const type = followsUp.test(sentence) ? 'follow-up' : 'task'
      return [{ text: sentence, type, priority, dueDate, assignee: isOwn ? speaker : null }]
    })
  })
}
