import { quoted } from '~/packages/core/languages/quoted'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SampleLeft } from './samplesLeft'

/** What somebody reads of a thing that a block brought and nobody has changed. */
export function useLeftWords(): (left: Pick<SampleLeft, 'kind' | 'words'>) => string {
  const { t } = useTranslation('builder')
  const names = {
    link: t('left.link', 'This link leads nowhere'),
    words: t('left.words', 'Still a sample'),
    picture: t('left.picture', 'A gray image'),
  }
  return ({ kind, words }) => (words ? `${names[kind]}: ${quoted(words)}` : names[kind])
}
