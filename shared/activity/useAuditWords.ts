import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { auditWords } from './auditEvents'
import { otherKinds } from './auditSentences'

/** What happened, in a few words that begin as a sentence does. */
export function useAuditWords() {
  const { t, i18n } = useTranslation('audit')
  const { log, records } = useAllFeatures()
  const kindOf = (type: string): Text | undefined =>
    otherKinds[type] ?? records.find(({ kind }) => kind === type)?.label
  return (event: Parameters<typeof auditWords>[0]): string => {
    const words = auditWords(event, t, log, kindOf)
    // An address is written as it is, also where a sentence begins with it.
    if (/^\S+@/.test(words)) return words
    return words.charAt(0).toLocaleUpperCase(i18n.language) + words.slice(1)
  }
}
