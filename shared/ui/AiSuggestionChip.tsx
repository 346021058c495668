import { Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tooltip } from './Tooltip'

type Props = { value: string; onApply: () => void }

const longest = 40

/** A value that was found for a field; a click takes it over. */
export function AiSuggestionChip({ value, onApply }: Props) {
  const { t } = useTranslation('common')
  return (
    <Tooltip text={t('aiSuggests', 'AI suggests: {{value}}. Click to apply.', { value })}>
      <button
        type="button"
        onClick={onApply}
        className="touch-target relative inline-flex h-6 max-w-full items-center gap-1 justify-self-start rounded-full bg-purple-soft px-2 text-xs font-medium text-purple-text hover:underline"
      >
        <Sparkles size={12} className="shrink-0" aria-hidden />
        <span className="truncate">{value.length > longest ? `${value.slice(0, longest)}…` : value}</span>
      </button>
    </Tooltip>
  )
}
