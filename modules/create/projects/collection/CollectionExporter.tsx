import { FileArchive, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Observable, useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'

export type CollectionProgress = { done: number; total: number; name: string }

type Props = { progress: Observable<CollectionProgress>; onCancel: () => void }

/** Several projects on their way into one file, in the place of the toasts. */
export function CollectionExporter({ progress, onCancel }: Props) {
  const { t } = useTranslation('projects')
  const { done, total, name } = useObservable(progress)
  const title = t('collecting', 'Preparing {{number}} of {{count}}', {
    number: Math.min(done + 1, total),
    count: total,
  })
  return (
    <section
      aria-label={t('download', 'Download')}
      className="flex w-full items-center gap-3 rounded-lg bg-popover p-3 font-sans text-popover-foreground shadow-md sm:w-90"
    >
      <span className="flex size-10 shrink-0 items-center justify-center rounded-sm bg-muted text-muted-foreground">
        <FileArchive size={18} aria-hidden />
      </span>
      <span className="grid min-w-0 flex-1 gap-1.5 text-sm">
        <output className="tnum truncate font-medium">{title}</output>
        <Progress label={title} value={done / total} />
        <span className="truncate text-xs text-muted-foreground">{name}</span>
      </span>
      <IconButton size="sm" icon={X} label={t('cancelDownload', 'Cancel download')} onClick={onCancel} />
    </section>
  )
}
