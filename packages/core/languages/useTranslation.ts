import { useSyncExternalStore } from 'react'
import { translations } from '~/packages/core/translations'

/** `t` for the texts of a namespace; a screen is drawn again when other texts or another language arrive. */
export function useTranslation(namespace = 'common') {
  const read = () => translations.textsOf(namespace)
  // The build writes the pages of the website with the same texts.
  return useSyncExternalStore(translations.onChange, read, read)
}
