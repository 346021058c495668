import { hashKey } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { burnCaptions } from '~/modules/create/shortVideos/captions/burning/burnCaptions'
import type { CaptionData } from '~/modules/create/shortVideos/captions/captionData'
import type { BlurRegion } from '~/modules/create/shortVideos/captions/captions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'

export type CensorResult = { video: Blob; wordIndices: number[]; regions: BlurRegion[] }
type Stage = 'select' | 'processing' | 'complete' | 'error'

/** What of a film is hidden: the same for two captions that bleep and blur the same. */
export const hiddenKey = ({ words, censoredWordIndices, blurRegions }: CaptionData): string =>
  hashKey([
    censoredWordIndices.flatMap((index) => words[index] ?? []).map(({ start, end }) => [start, end]),
    blurRegions,
  ])

/** Which words are bleeped and which fields blurred, until somebody applies it. */
export function useCensoring(film: Blob, data: CaptionData, onComplete: (result: CensorResult) => void) {
  const { t } = useTranslation('glinto')
  const [stage, setStage] = useState<Stage>('select')
  const [progress, setProgress] = useState(0)
  const [problem, setProblem] = useState<string>()
  const [selected, setSelected] = useState<ReadonlySet<number>>(() => new Set(data.censoredWordIndices))
  const [regions, setRegions] = useState(data.blurRegions)
  const running = useRef<AbortController>(undefined)
  useEffect(() => () => running.current?.abort(), [])
  const wasHidden = data.censoredWordIndices.length + data.blurRegions.length > 0

  async function apply(): Promise<void> {
    if (selected.size === 0 && regions.length === 0 && !wasHidden)
      return showToast({
        kind: 'error',
        title: t('i18n.selectWordsOrAddRegionsTo', 'Select words or add regions to censor'),
      })
    const run = new AbortController()
    running.current = run
    setStage('processing')
    setProgress(0)
    const wordIndices = [...selected].filter((index) => data.words[index]).toSorted((one, other) => one - other)
    const finish = (video: Blob) => {
      setProgress(100)
      setStage('complete')
      onComplete({ video, wordIndices, regions })
    }
    if (wordIndices.length === 0 && regions.length === 0) return finish(film)
    setProgress(10)
    const { words, style, ...more } = data
    const hidden = { ...more, censoredWordIndices: wordIndices, blurRegions: regions }
    const tell = (part: number) => !run.signal.aborted && setProgress(Math.round(10 + 80 * part))
    try {
      const video = await burnCaptions(film, words, style, tell, { ...hidden, hasCaptions: false, signal: run.signal })
      if (run.signal.aborted) return setStage('select')
      setProgress(95)
      showToast({ id: 'censoring', title: t('i18n.censoringApplied', 'Censoring applied!') })
      finish(video)
    } catch (error) {
      if (run.signal.aborted) return setStage('select')
      console.warn('[censor]', error)
      setProblem(reasonOf(error, t('captions.processingFailed', 'Processing failed')))
      setStage('error')
    }
  }
  return {
    stage,
    progress,
    problem,
    selected,
    regions,
    setRegions,
    toggle(index: number) {
      const next = new Set(selected)
      if (!next.delete(index)) next.add(index)
      setSelected(next)
    },
    apply,
    cancel: () => running.current?.abort(),
  }
}
export type Censoring = ReturnType<typeof useCensoring>
