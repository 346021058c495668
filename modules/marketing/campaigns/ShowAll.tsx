import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

/** Below the first of many. */
export function ShowAll({ count, onClick }: { count: number; onClick: () => void }) {
  const { t } = useTranslation('marketing')
  return (
    <div className="mt-2">
      <Button variant="link" size="sm" onClick={onClick}>
        {t('showAll', 'Show all {{count}}', { count })}
      </Button>
    </div>
  )
}
