/*
 * Gets the text out of a document with one backend function and has a second one sort it into
 * fields, products and further terms. Both calls run against a time limit, and their failures pass
 * through one place that turns known codes into sentences. The caller gets a complete result or an
 * error whose message can be shown.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { errorMessageOf } from '~/packages/db/backendError'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

/**
 * Picks from the possible answers of the function the one that carries products, which leaves out
 * answers without them.
 */
export type Extraction = Extract<FunctionAnswer<'ai-contract-extract'>, { products: unknown[] }>

type Wish = {
  url: string
  fileName: string
  mimeType: string
  currency: string
  existingCustomFields: string[]
  knownProducts: string[]
}

/** Gives up a call that hangs. */
async function within<T>(seconds: number, work: Promise<T>): Promise<T> {
  // Set inside the promise below, and needed outside it to stop the clock.
  let timer: ReturnType<typeof setTimeout> | undefined
  // The message is a code too: 'late' is looked up among the known problems like those of the
  // backend.
  const late = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error('late')), seconds * 1000)
  })
  // The race ends the waiting, not the work: a call that loses runs on and its answer is ignored.
  // Clearing the timer keeps it from running on after a quick answer.
  return Promise.race([work, late]).finally(() => clearTimeout(timer))
}

/** Reads the words of a document, and has them sorted. What goes wrong is said in words for the person. */
export function useContractExtractor() {
  const { t } = useTranslation('contracts')
  const wordsFor = (code: string): string => {
    const known: Record<string, string> = {
      no_text: t('problem.noText', 'There is no text in this document. A scan cannot be read'),
      unsupported_type: t('problem.type', 'Only PDF and Word documents can be read'),
      unreadable: t('problem.unreadable', 'This document is damaged, or opens only with a password'),
      late: t('problem.late', 'Reading took too long'),
    }
    // An unknown code is passed on as it stands, so a message from elsewhere isn't lost.
    return known[code] ?? code
  }
  // Returns never, so a catch with it leaves the type of the answer as it was.
  const fail = (error: unknown): never => {
    throw new Error(wordsFor(errorMessageOf(error, '')))
  }
  return {
    async extract({ url, fileName, mimeType, ...known }: Wish): Promise<Extraction> {
      const sent = { url, filename: fileName, mimeType }
      const read = await within(120, callFunction('extract-document-text', sent)).catch(fail)
      // The function can also answer with an error instead of failing, which the catch above
      // doesn't see.
      if (read.error) return fail(read.error)
      const text = read.text ?? ''
      // Text of nothing but spaces would give the second call nothing to sort, so it stops here.
      if (!text.trim()) return fail('no_text')
      const sorted = await within(90, callFunction('ai-contract-extract', { text, fileName, ...known })).catch(fail)
      // Parts may be absent from the answer; the defaults let callers go through the lists without
      // checks.
      const { fields, products, customFields, confidence } = sorted as Partial<Extraction>
      return {
        fields: fields ?? {},
        products: products ?? [],
        customFields: customFields ?? [],
        confidence: confidence ?? 'medium',
      }
    },
  }
}
