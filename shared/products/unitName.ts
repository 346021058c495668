import { translations } from '~/packages/core/translations'

/** In what something is counted, as people read it: what nobody has named is counted by the piece, and stored as "each". */
export const unitName = (unit: string | null | undefined): string =>
  unit === 'each' ? translations.t('erp:each', 'each') : (unit ?? '')

/** A unit as it is stored: the word for a piece is that of each reader. */
export function storedUnit(written: string): string {
  const unit = written.trim()
  return unit === '' || unit === unitName('each') ? 'each' : unit
}
