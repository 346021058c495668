import { Lightbulb, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

/** What the rows of a table are good for. */
export function BatchGenerateHelpCard({ onDismiss }: { onDismiss: () => void }) {
  const { t } = useTranslation('common')
  return (
    <div className="relative flex gap-3 rounded-lg bg-muted p-3 pe-10 text-sm">
      <Lightbulb size={16} className="mt-0.5 shrink-0 text-muted-foreground" aria-hidden />
      <div>
        <p className="font-medium">{t('dataMerge.helpTitle', 'How Batch Generate works')}</p>
        <p className="mt-0.5 text-muted-foreground">
          {t(
            'dataMerge.helpBody',
            "Upload a spreadsheet and we'll create a version of your design for each row — perfect for business cards, badges, certificates, or personalised social posts.",
          )}
        </p>
      </div>
      <span className="absolute end-1.5 top-1.5">
        <IconButton size="sm" icon={X} label={t('close', 'Close')} onClick={onDismiss} />
      </span>
    </div>
  )
}
