/*
 * Shows a title, a count and a bar for files being brought over. Given words replace the title;
 * otherwise it names the file, or speaks of files in general when the name is empty. While the
 * total is 0 the count is hidden and the bar stays at 0, which avoids dividing by zero; 3 of 12
 * gives 0.25.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'

type Props = {
  name: string
  current: number
  total: number
  /** In place of the name of the file. */
  words?: string
}

export function DownloadProgress({ name, current, total, words }: Props) {
  const { t } = useTranslation('common')
  const title =
    words ??
    (name
      ? t('googleDrivePicker.importingNamed', 'Importing {{name}}…', { name })
      : t('googleDrivePicker.importing', 'Importing files…'))
  return (
    <div className="grid gap-2 py-6">
      <output className="flex justify-between gap-4 text-sm">
        <span className="min-w-0 truncate">{title}</span>
        {total > 0 && (
          <span className="tnum text-muted-foreground">
            {current} / {total}
          </span>
        )}
      </output>
      <Progress label={title} value={total ? current / total : 0} />
    </div>
  )
}
