import { CircleQuestionMark } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import { pageStats } from './pageStats'
import { useSettled } from './useSettled'

/** Below a page: how long it is. */
export function PageStats({ page, onHelp }: { page: OpenPage; onHelp?: () => void }) {
  const { t, i18n } = useTranslation('kb')
  useSettled(page.revision)
  const { words, characters, minutes } = pageStats([...page.tree.blocks.values()].map(({ content }) => content))
  const number = new Intl.NumberFormat(i18n.language)
  return (
    <footer className="tnum flex h-8 shrink-0 items-center gap-4 border-t px-4 text-xs text-muted-foreground md:px-6">
      <span>{t('wiki.words', '{{words}} words', { words: number.format(words) })}</span>
      <span>{t('wiki.characters', '{{characters}} chars', { characters: number.format(characters) })}</span>
      <span>{t('wiki.minutes', '{{minutes}} min read', { minutes })}</span>
      <span className="flex-1" />
      {onHelp && (
        <IconButton size="xs" icon={CircleQuestionMark} label={t('wiki.keys', 'Keys')} shortcut="?" onClick={onHelp} />
      )}
    </footer>
  )
}
