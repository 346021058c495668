import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type SayReady, sayReady } from './readyTexts'

/** How the templates of the platform speak to the reader, for what is drawn of them. */
export const useReadyWords = (): SayReady => sayReady(useTranslation('ready').t)
