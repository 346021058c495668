import { useSyncExternalStore } from 'react'
import { translations } from '~/packages/core/translations'

/** `t` for the texts of a namespace; a screen is drawn again when other texts or another language arrive. */
export function useTranslation(namespace = 'common') {
  translations.onUse?.(namespace)
  return useSyncExternalStore(translations.onChange, () => translations.textsOf(namespace))
}
