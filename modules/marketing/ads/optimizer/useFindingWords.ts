/*
 * Turns bare figures about a campaign into sentences, in the same form as a judgement by the AI.
 * Each finding is worded by its kind and by whether it is good, then sorted into strengths and
 * weaknesses; the advice comes from the weak ones. Numbers are formatted for the person's language
 * before they enter a sentence.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatAdMoney } from '~/modules/marketing/ads/ads'

/**
 * For "clicks" and "tired" own and usual are fractions, otherwise they are amounts of money.
 */
export type Finding = { about: string; isGood: boolean; own: number; usual: number }

/** What the figures of a campaign say where no AI is asked, and what helps. */
export function useFindingWords(currency: string) {
  const { t, i18n } = useTranslation('ads')
  // Expects a fraction: 0.0234 is written as 2.3% in English.
  const share = new Intl.NumberFormat(i18n.language, { style: 'percent', maximumFractionDigits: 1 })
  const money = (amount: number) => formatAdMoney(amount, { currency })
  const wordsOf = ({ about, isGood, own, usual }: Finding): { says: string; helps?: string } => {
    // Both readings are prepared, but each kind of finding uses only the one that fits. The other
    // is meaningless for it.
    const shares = { own: share.format(own), usual: share.format(usual) }
    const prices = { own: money(own), usual: money(usual) }
    if (about === 'clicks') {
      return isGood
        ? {
            says: t(
              'found.clicked',
              '{{own}} of the people who see it click. For your other campaigns it is {{usual}}',
              shares,
            ),
          }
        : {
            says: t(
              'found.unclicked',
              'Only {{own}} of the people who see it click. For your other campaigns it is {{usual}}',
              shares,
            ),
            helps: t('found.rewrite', 'Try another headline and image'),
          }
    }
    if (about === 'price') {
      return isGood
        ? { says: t('found.cheap', 'A click costs {{own}}. For your other campaigns it costs {{usual}}', prices) }
        : {
            says: t('found.dear', 'A click costs {{own}}. For your other campaigns it costs only {{usual}}', prices),
            helps: t('found.others', 'Reach other people, or more of them'),
          }
    }
    // Worded as a decline whatever isGood says, and always with advice.
    if (about === 'tired') {
      return {
        says: t('found.tired', '{{own}} of the people who see it click. A month before it was {{usual}}', shares),
        helps: t('found.fresh', 'People have seen this ad often. Show them a new one'),
      }
    }
    // Whatever is none of the kinds above ends up here as the cost of a conversion, so a new kind
    // needs its own branch before this line.
    if (isGood)
      return {
        says: t('found.sells', 'A conversion costs {{own}}. For your other campaigns it costs {{usual}}', prices),
      }
    // An own cost of 0 means that there was no conversion at all, not that it was free.
    return {
      says:
        own > 0
          ? t('found.sellsDear', 'A conversion costs {{own}}. For your other campaigns it costs only {{usual}}', prices)
          : t('found.sellsNone', 'It has brought no conversions. Your other campaigns pay {{usual}} for one', prices),
      helps: t('found.page', 'Look at the page behind the ads: does it offer what they promise?'),
    }
  }
  // Null means that there was too little to compare, an empty list that nothing stood out. Only
  // the summary tells them apart.
  return (findings: Finding[] | null) => {
    const found = (findings ?? []).map((one) => ({ ...one, ...wordsOf(one) }))
    // Weaknesses and advice both come from this list. The Set below keeps advice that two findings
    // share from appearing twice.
    const bad = found.filter(({ isGood }) => !isGood)
    return {
      summary:
        findings === null
          ? t('found.tooFew', 'There are too few results yet to compare.')
          : found.length === 0
            ? t('found.usual', 'It does about as well as usual.')
            : t('found.plain', 'AI is not available here yet, so this is based on your own figures alone.'),
      strengths: found.filter(({ isGood }) => isGood).map(({ says }) => says),
      weaknesses: bad.map(({ says }) => says),
      recommendations: [...new Set(bad.flatMap(({ helps }) => helps ?? []))],
      predicted_improvement: 0,
    }
  }
}
