import { Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { BankLine } from './linesData'

/** Where a rule has filed a line, else what AI proposes and how sure it is. */
export function LineCategory({ line }: { line: Pick<BankLine, 'category' | 'ai_category' | 'ai_confidence'> }) {
  const { t, i18n } = useTranslation('bank')
  if (line.category) return <span className="truncate">{line.category}</span>
  if (!line.ai_category) return null
  const sure = (line.ai_confidence ?? 0).toLocaleString(i18n.language, { style: 'percent' })
  return (
    <span
      title={t('line.proposed', 'Proposed by AI, {{sure}} sure', { sure })}
      className="inline-flex max-w-full items-center gap-1.5 text-muted-foreground"
    >
      <Sparkles size={14} className="shrink-0 text-purple-text" aria-hidden />
      <span className="truncate">{line.ai_category}</span>
      <span className="tnum text-xs text-subtle-foreground">{sure}</span>
    </span>
  )
}

export function LineState({ line }: { line: Pick<BankLine, 'is_reconciled'> }) {
  const { t } = useTranslation('bank')
  return line.is_reconciled ? (
    <StatusBadge status="matched" label={t('line.matched', 'Matched')} variant="green" />
  ) : (
    <StatusBadge status="open" label={t('line.open', 'To match')} variant="amber" />
  )
}
