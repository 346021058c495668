/*
 * Draws one warning as a list item, which therefore belongs inside a list. Title, detail and fix
 * arrive as finished, translated text; the word before the fix is the one thing translated here.
 */
import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Warning = { icon: LucideIcon; title: string; detail: string; fix: string }

/** Something that doesn't work as it should, and what to do about it. */
export function WarningRow({ icon: Icon, title, detail, fix }: Warning) {
  const { t } = useTranslation('chat')
  return (
    <li className="flex items-start gap-3 rounded-lg border bg-card px-4 py-3 text-sm">
      <Icon size={16} className="mt-0.5 shrink-0 text-amber-text" aria-hidden />
      <div className="min-w-0">
        <p className="font-medium">{title}</p>
        <p className="text-muted-foreground">{detail}</p>
        <p>
          <b>{t('admin.fix', 'Fix:')}</b> {fix}
        </p>
      </div>
    </li>
  )
}
