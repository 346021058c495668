import { ImagePlus, RotateCw } from 'lucide-react'
import { section, sectionHeading } from '~/modules/photos/inspector/section'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Progress } from '~/shared/ui/Progress'
import { Tag } from '~/shared/ui/Tag'
import { MockupJobStatusBadge } from './MockupJobStatusBadge'
import { isTaken, type PhotoResult, takeResult } from './photoResults'

function Result({ result }: { result: PhotoResult }) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { prompt, status, share, error, made, again, cancel } = result
  const isHere = isTaken(editor, result)
  const isWaiting = status === 'pending' || status === 'running'
  return (
    <li className="grid grid-cols-[minmax(0,1fr)] gap-2 border-t pt-3 first:border-0 first:pt-0">
      <div className="flex items-center gap-2">
        <span className="min-w-0 flex-1 truncate text-sm" title={prompt}>
          {prompt}
        </span>
        <MockupJobStatusBadge status={status} />
      </div>
      {isWaiting && <div aria-hidden className="aspect-4/3 animate-skeleton rounded-md bg-muted" />}
      {isWaiting && share !== undefined && <Progress label={prompt} value={share} />}
      {made && (
        <img
          src={made.imageUrl}
          alt={prompt}
          className={classes('w-full rounded-md border bg-muted', isHere && 'ring-2 ring-primary')}
        />
      )}
      {made?.isComposed && (
        <span>
          <Tag>{t('results.builtIn', 'From the built-in scenes, not by AI')}</Tag>
        </span>
      )}
      {status === 'failed' && <p className="text-sm text-red-text">{error}</p>}
      <div className="flex flex-wrap gap-2">
        {made && !isHere && (
          <Button
            size="sm"
            variant="secondary"
            icon={ImagePlus}
            loading={false}
            onClick={() => takeResult(editor, result)}
          >
            {made.box ? t('results.use', 'Use this one') : t('results.addAsLayer', 'Add as layer')}
          </Button>
        )}
        {isWaiting ? (
          <Button size="sm" variant="ghost" onClick={cancel}>
            {t('common:cancel', 'Cancel')}
          </Button>
        ) : (
          <Button size="sm" variant="ghost" icon={RotateCw} loading={false} onClick={again}>
            {t('results.again', 'Try again')}
          </Button>
        )}
      </div>
    </li>
  )
}

/** What was removed, filled in and made, until the photo is closed. Nothing of it goes into the photo by itself. */
export function ResultsSection() {
  const { t } = useTranslation('photos')
  const { results, photo } = usePhotoEditor()
  const all = useObservable(results)
  // Which of them shows in the photo changes with its layers.
  useObservable(photo.content)
  if (all.length === 0) return null
  return (
    <section className={section}>
      <h2 className={sectionHeading}>{t('results.title', 'Results')}</h2>
      <ul className="grid grid-cols-[minmax(0,1fr)] gap-3">
        {all.map((result) => (
          <Result key={result.id} result={result} />
        ))}
      </ul>
    </section>
  )
}
