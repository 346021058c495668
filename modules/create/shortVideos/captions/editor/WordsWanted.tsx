import { useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { CaptionWord } from '~/modules/create/shortVideos/captions/captions'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingAI } from '~/shared/connections/MissingAI'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { Textarea } from '~/shared/ui/Textarea'

type Props = {
  film: Blob
  duration: number
  /** What was to be said. */
  script: string
  onWords: (words: CaptionWord[], isEstimated: boolean) => void
}

/** Stands in the place of the words until there are some: they are heard, taken from the script, or typed. */
export function WordsWanted({ film, duration, script, onWords }: Props) {
  const { t } = useTranslation('glinto')
  const { data: hasProvider, isError } = useQuery(aiProviderQuery)
  const [part, setPart] = useState(0)
  const [problem, setProblem] = useState<string>()
  const [typed, setTyped] = useState('')
  const finish = useEffectEvent((words: CaptionWord[]) =>
    words.length > 0
      ? onWords(words, false)
      : setProblem(t('captions.nothingSaid', 'No words were heard in this video.')),
  )
  const fail = useEffectEvent((error: unknown) => {
    console.warn('[captions]', error)
    setProblem(failureText(error))
  })
  useEffect(() => {
    if (!hasProvider) return undefined
    const ending = new AbortController()
    const hear = async () => {
      const { hearWords } = await import('~/modules/create/shortVideos/captions/hearWords')
      return hearWords(film, setPart, ending.signal)
    }
    hear().then(
      (words) => !ending.signal.aborted && finish(words),
      (error: unknown) => !ending.signal.aborted && fail(error),
    )
    return () => ending.abort()
  }, [hasProvider, film])

  const lay = async (text: string) => {
    const [{ layScript }, { soundOfFile }] = await Promise.all([
      import('~/modules/create/shortVideos/captions/layScript'),
      import('~/shared/recording/sound/soundOfFile'),
    ])
    onWords(layScript(text, await soundOfFile(film), duration), true)
  }
  const isHearing = !problem && !isError && hasProvider !== false
  if (isHearing) {
    const label = t('captions.hearing', 'Writing down what is said…')
    return (
      <div className="grid gap-2 px-4 py-3 text-sm">
        <div aria-hidden className="flex gap-1.5 overflow-hidden">
          {[64, 40, 88, 52, 72, 36, 96, 60, 44, 80, 56, 68].map((width, index) => (
            <span key={index} style={{ width }} className="h-9 shrink-0 animate-skeleton rounded-md bg-muted" />
          ))}
        </div>
        {label}
        <Progress label={label} value={part || undefined} />
      </div>
    )
  }
  return (
    <div className="grid gap-3 px-4 py-3 text-sm">
      {problem ? (
        <p>{problem}</p>
      ) : (
        <MissingAI
          text={t('captions.noProvider', 'AI is not available here yet, so speech cannot be turned into text.')}
        />
      )}
      {script && (
        <div>
          <Button icon={FileText} variant="primary" loading={false} onClick={() => lay(script)}>
            {t('captions.useScript', 'Use the script')}
          </Button>
        </div>
      )}
      <div className="flex items-end gap-2">
        <span className="min-w-0 flex-1">
          <Textarea label={t('captions.typeWords', 'Type the words')} rows={2} value={typed} onChange={setTyped} />
        </span>
        <Button loading={false} disabled={!typed.trim()} onClick={() => lay(typed)}>
          {t('captions.useWords', 'Use these words')}
        </Button>
      </div>
    </div>
  )
}
