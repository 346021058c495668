import { translations } from '~/packages/core/translations'

/** In what something is counted, as people read it: what nobody has named is counted by the piece, and stored as "each". */
export const unitName = (unit: string | null | undefined): string =>
  unit === 'each' ? translations.t('erp:each', 'each') : (unit ?? '')
