import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** The fields of a name in the order in which it is said in the language of whoever reads: that of the family first in East Asia. */
export function NameOrder({ first, last }: { first: ReactNode; last: ReactNode }) {
  const { i18n } = useTranslation('common')
  return /^(ja|ko|vi|zh)/.test(i18n.language) ? (
    <>
      {last}
      {first}
    </>
  ) : (
    <>
      {first}
      {last}
    </>
  )
}
