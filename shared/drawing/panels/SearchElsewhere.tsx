import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { type MediaKind, type OtherSource, searchOn } from './mediaSearch'

type Props = { others: OtherSource[]; words: string; kind: MediaKind }

/** Where nothing was found: the way to the other sources. */
export function SearchElsewhere({ others, words, kind }: Props) {
  const { t } = useTranslation('editor')
  return others.map((source) => (
    <Button key={source.name} size="sm" onClick={() => searchOn(source, { words, kind })}>
      {t('media.searchIn', 'Search in {{name}}', { name: source.name })}
    </Button>
  ))
}
