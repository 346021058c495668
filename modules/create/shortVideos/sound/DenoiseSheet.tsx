import { useEffect, useRef, useState } from 'react'
import { DeviceFilmPlayer } from '~/modules/create/shortVideos/film/FilmPlayer'
import type { PostFilm } from '~/modules/create/shortVideos/film/useFilm'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import type { DenoiseMode } from './cleanSound'
import type { DenoiseProgress } from './denoiseVideo'

type Stage = 'start' | 'processing' | 'complete' | 'error'
type Made = { before: Blob; after: Blob }

/** Cleans the sound of a film. The person hears both, and keeps one. */
export function DenoiseSheet({ film, onClose }: { film: PostFilm; onClose: () => void }) {
  const { t } = useTranslation('glinto')
  const [mode, setMode] = useState<DenoiseMode>('basic')
  const [stage, setStage] = useState<Stage>('start')
  const [progress, setProgress] = useState<DenoiseProgress>({ stage: 'loading', ratio: 0 })
  const [problem, setProblem] = useState('')
  const [made, setMade] = useState<Made>()
  const [heard, setHeard] = useState<keyof Made>('after')
  /** Counts the runs: what an earlier one says is heard no more. */
  const run = useRef(0)
  useEffect(() => () => void (run.current += 1), [])

  async function start(): Promise<void> {
    const own = ++run.current
    const isCancelled = () => run.current !== own
    setStage('processing')
    setProgress({ stage: 'loading', ratio: 0 })
    try {
      const before = await film.readPlain()
      if (!before) throw new Error(t('preview.none', 'This post has no video yet'))
      const { cleanFilm } = await import('./cleanSound')
      const after = await cleanFilm(before, mode, (next) => !isCancelled() && setProgress(next))
      if (isCancelled()) return
      setMade({ before, after })
      setStage('complete')
      showToast({ title: t('i18n.audioCleanedSuccessfully', 'Audio cleaned successfully!') })
    } catch (error) {
      if (isCancelled()) return
      console.warn('[DenoiseSheet]', error)
      setProblem(
        error instanceof Error ? error.message : t('enhanceSheet.denoiseFailed', 'Denoise failed. Please try again.'),
      )
      setStage('error')
    }
  }
  const cancel = () => {
    run.current += 1
    setStage('start')
  }
  const keep = async ({ before, after }: Made) => {
    await film.keep(after)
    const action = { label: t('common:undo', 'Undo'), onClick: () => void film.keep(before) }
    showToast({ title: t('sound.kept', 'The video has the clean sound now'), action })
    onClose()
  }
  const busy = t('sound.cleaning', 'The sound is being cleaned')
  return (
    <Sheet
      title={t('sound.clean', 'Clean up')}
      onClose={onClose}
      footer={
        stage === 'complete' && made ? (
          <>
            <Button onClick={onClose}>{t('sound.drop', 'Leave it as it was')}</Button>
            <Button variant="primary" loading={false} onClick={() => keep(made)}>
              {t('sound.keep', 'Keep clean sound')}
            </Button>
          </>
        ) : stage === 'processing' ? (
          <Button onClick={cancel}>{t('common:cancel', 'Cancel')}</Button>
        ) : (
          <Button variant="primary" loading={false} onClick={() => start()}>
            {t('sound.start', 'Start')}
          </Button>
        )
      }
    >
      <div className="grid gap-4 p-4 text-sm">
        {stage === 'error' && (
          <p role="alert" className="text-red-text">
            {problem}
          </p>
        )}
        {stage === 'processing' && (
          <>
            {busy}
            <Progress label={busy} value={progress.ratio} />
          </>
        )}
        {(stage === 'start' || stage === 'error') && (
          <RadioGroup<DenoiseMode>
            label={t('sound.strength', 'How much')}
            options={[
              {
                value: 'basic',
                label: t('sound.basic', 'A little'),
                note: t('sound.basicText', 'Takes off hum and hiss'),
              },
              {
                value: 'ai',
                label: t('sound.strong', 'A lot'),
                note: t('sound.strongText', 'Also makes it quiet between words, and evenly loud'),
              },
            ]}
            value={mode}
            onChange={setMode}
          />
        )}
        {stage === 'complete' && made && (
          <div className="grid justify-items-center gap-4">
            <SegmentedRadioGroup
              hideLabel
              label={t('sound.compare', 'What you hear')}
              options={[
                { value: 'before', label: t('sound.before', 'Before') },
                { value: 'after', label: t('sound.after', 'After') },
              ]}
              value={heard}
              onChange={setHeard}
            />
            <DeviceFilmPlayer film={made[heard]} size="small" label={t('preview.film', 'Video of this post')} />
          </div>
        )}
      </div>
    </Sheet>
  )
}
