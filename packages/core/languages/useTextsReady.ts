import { useEffect, useState } from 'react'
import { translations } from '~/packages/core/translations'
import { languageOfTag } from './formats'
import { textsArriving } from './loadLanguage'
import { useTranslation } from './useTranslation'

/** Whether the texts of a screen are here, for what keeps some of them, such as the name of something new. */
export function useTextsReady(namespace: string): boolean {
  useTranslation(namespace)
  translations.onMissing?.(namespace, languageOfTag(translations.language))
  const [isReady, setReady] = useState(() => !textsArriving(namespace))
  useEffect(() => {
    if (!isReady) void Promise.resolve(textsArriving(namespace)).then(() => setReady(true))
  }, [isReady, namespace])
  return isReady
}
