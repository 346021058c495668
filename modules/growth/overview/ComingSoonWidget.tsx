/*
 * Draws a card that has a title, a badge and one line saying that it is still being built.
 * `DashboardWidgetCard` falls back on it when a saved widget has no matching offer.
 */
import { Construction } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { ComingSoonBadge } from '~/shared/ui/ComingSoonBadge'

/** Keeps the place of a card whose module is not here. */
export function ComingSoonWidget({ label }: { label: string }) {
  const { t } = useTranslation('crm')
  return (
    <Card title={label} actions={<ComingSoonBadge size="sm" />}>
      <p className="flex flex-1 items-center gap-3 px-4 pb-4 text-sm text-muted-foreground">
        <Construction size={18} className="shrink-0" aria-hidden />
        {t('i18n.thisWidgetIsUnderDevelopment', 'This widget is under development')}
      </p>
    </Card>
  )
}
