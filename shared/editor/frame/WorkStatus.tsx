import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'

type Props = {
  title: string
  /** What is under way, for screen readers. */
  label: string
  /** From 0 to 1. */
  value: number
  /** What is being done just now. */
  text?: string
  /** Where the person can still think better of it. */
  stop?: () => void
}

/** How far long work has come that holds nobody up. It lies over the stage of an editor. */
export function WorkStatus({ title, label, value, text, stop }: Props) {
  const { t } = useTranslation('common')
  return (
    <output className="absolute bottom-18 left-1/2 z-sticky grid w-72 -translate-x-1/2 gap-2 rounded-lg border bg-card px-4 py-3 text-sm shadow-md">
      <span className="truncate font-medium">{title}</span>
      <Progress label={label} value={value} />
      <span className="flex items-center justify-between gap-2 text-xs text-muted-foreground">
        <span>{text}</span>
        {stop && (
          <Button size="sm" variant="ghost" loading={false} onClick={stop}>
            {t('cancel', 'Cancel')}
          </Button>
        )}
      </span>
    </output>
  )
}
