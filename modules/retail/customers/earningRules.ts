type Translate = (key: string, english: string, values?: Record<string, string>) => string

/** What can earn points, in the order in which it is offered. */
export const earningRuleTriggers = (symbol: string, t: Translate) => [
  { value: 'spend', label: t('retail:earningRules.trigger.spend', 'Per {{symbol}} spent', { symbol }) },
  { value: 'birthday', label: t('retail:earningRules.trigger.birthday', 'Birthday') },
  { value: 'referral', label: t('retail:earningRules.trigger.referral', 'Referral') },
  { value: 'review', label: t('retail:earningRules.trigger.review', 'Review') },
  { value: 'signup', label: t('retail:earningRules.trigger.signup', 'Sign Up') },
  { value: 'visit', label: t('retail:earningRules.trigger.visit', 'Visit') },
  { value: 'custom', label: t('common:i18n.custom', 'Custom') },
]

/** These happen at the counter, and give their points by themselves. */
export const isAutomatic = (trigger: string): boolean => ['spend', 'signup', 'visit'].includes(trigger)

export const currencySymbol = (currency: string, locale: string): string =>
  new Intl.NumberFormat(locale, { style: 'currency', currency, currencyDisplay: 'narrowSymbol' })
    .formatToParts(0)
    .find(({ type }) => type === 'currency')?.value ?? currency
