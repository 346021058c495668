import type { Translate } from '~/packages/core/translations'

/** The one that everybody has at first. Others are as the company typed them. */
const usual = 'resident'
const usualName = (t: Translate) => t('payroll:tax.resident', 'resident')

export const taxCategoryName = (category: string | null, t: Translate): string =>
  category === usual ? usualName(t) : (category ?? '')

export const taxCategoryOf = (typed: string, t: Translate): string => (typed === usualName(t) ? usual : typed)
