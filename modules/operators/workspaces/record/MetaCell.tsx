import { ChevronDown, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What else is known of an event: the beginning of it in a line, and all of it once that is opened. */
export function MetaCell({ details }: { details: Record<string, unknown> }) {
  const { t } = useTranslation('admin')
  const [isOpen, setOpen] = useState(false)
  const first = Object.entries(details)
    .slice(0, 2)
    .map(([name, value]) => `${name}: ${typeof value === 'string' ? value : JSON.stringify(value)}`)
  const Arrow = isOpen ? ChevronDown : ChevronRight
  return (
    <button
      type="button"
      aria-expanded={isOpen}
      onClick={() => setOpen(!isOpen)}
      className="flex max-w-full items-start gap-1 rounded-xs text-start text-xs text-muted-foreground hover:text-foreground"
    >
      <Arrow size={14} className="mt-px shrink-0 rtl:-scale-x-100" aria-hidden />
      {isOpen ? (
        <span className="min-w-0 font-mono wrap-anywhere whitespace-pre-wrap">{JSON.stringify(details, null, 2)}</span>
      ) : (
        <span className="truncate">{first.join(', ') || t('events.expand', 'expand')}</span>
      )}
    </button>
  )
}
