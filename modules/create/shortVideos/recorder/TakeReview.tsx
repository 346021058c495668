import { Check, RotateCcw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFileSource } from '~/shared/feedback/useFileSource'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import type { Take } from './useTaking'

type Props = {
  take: Take
  /** From 0 to 1, while it is kept. */
  progress?: number
  onKeep: () => Promise<void>
  onAgain: () => Promise<void>
}

/** Shows a take until it is kept, or made again. */
export function TakeReview({ take, progress, onKeep, onAgain }: Props) {
  const { t } = useTranslation('glinto')
  const source = useFileSource(take.film)
  return (
    <div className="absolute inset-0 flex flex-col items-center pt-14 md:pt-4">
      {/* What was filmed a moment ago has no captions. */}
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
      <video
        ref={source}
        controls
        playsInline
        preload="auto"
        aria-label={t('recorder.take', 'Your take')}
        onLoadedMetadata={(event) => fixWebmDuration(event.currentTarget)}
        className="min-h-0 bg-black object-cover max-md:w-full max-md:flex-1 md:aspect-9/16 md:h-[calc(100dvh-9rem)] md:rounded-lg"
      />
      {take.why !== 'stopped' && (
        <output className="px-4 pt-3 text-sm text-muted-foreground">
          {t('recording:broken', 'The recording broke off. What was recorded until then is here.')}
        </output>
      )}
      <div className="relative flex gap-3 py-6">
        {/* It stands where "Stop" stood, and a second click there must not take the film away. */}
        <Button size="lg" icon={RotateCcw} loading={false} onClick={onAgain}>
          {t('recorder.again', 'Record again')}
        </Button>
        <Button size="lg" variant="primary" icon={Check} loading={false} onClick={onKeep}>
          {t('recorder.keep', 'Keep')}
        </Button>
        {progress !== undefined && (
          <div className="absolute inset-x-0 bottom-2">
            <Progress label={t('recorder.keeping', 'Saving the video')} value={progress} />
          </div>
        )}
      </div>
    </div>
  )
}
