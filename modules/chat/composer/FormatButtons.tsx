import { Bold, Code, Italic, List, TextQuote } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { keepFocus } from '~/shared/writing/keepFocus'
import { wrapSelection } from './fieldText'

export function FormatButtons() {
  const { t } = useTranslation('chat')
  const formats = [
    { icon: Bold, label: t('bold', 'Bold'), run: () => wrapSelection('**') },
    { icon: Italic, label: t('italic', 'Italic'), run: () => wrapSelection('_') },
    { icon: Code, label: t('code', 'Code'), run: () => wrapSelection('`') },
    { icon: TextQuote, label: t('commandQuote', 'Quote'), run: () => wrapSelection('> ', '') },
    { icon: List, label: t('commandList', 'List'), run: () => wrapSelection('- ', '') },
  ]
  return (
    <div className="flex gap-1 px-2 pt-2">
      {formats.map(({ icon, label, run }) => (
        <IconButton key={label} {...keepFocus} icon={icon} size="sm" label={label} onClick={run} />
      ))}
    </div>
  )
}
