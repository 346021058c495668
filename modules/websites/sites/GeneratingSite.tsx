/*
 * Shows how far the making of a website has come, with a line of narration that changes as it
 * goes. A timer raises a counter, and a new count or page type makes the mark differ from the one
 * last shown, which picks the next line.
 */
import { Sparkles } from 'lucide-react'
import { useEffect, useState } from 'react'
import { pickGenerationNarration } from '~/modules/websites/templates/narration'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'

const pause = 3500

/**
 * The page in work is the one after those done: with 2 done of 5, the bar stands at 0.4 and the
 * text says page 3 of 5.
 */
export type Generating = { pageType: string; name: string; done: number; total: number }

/** Tells what is being done, for as long as it lasts. */
export function GeneratingSite({ pageType, name, done, total }: Generating) {
  const { t } = useTranslation('sites')
  const [count, setCount] = useState(0)
  const [line, setLine] = useState('')
  useEffect(() => {
    const timer = setInterval(() => setCount((last) => last + 1), pause)
    return () => clearInterval(timer)
  }, [])
  const mark = `${pageType} ${count}`
  const [shown, setShown] = useState('')
  // State is set during rendering, which ends because the mark is stored as shown: the repeated
  // render finds both equal. The empty start value makes the first render pick a line too, without
  // waiting for the timer.
  if (mark !== shown) {
    setShown(mark)
    setLine(pickGenerationNarration(pageType, t, name))
  }
  return (
    <output className="mx-auto grid max-w-sm justify-items-center gap-4 py-16 text-center">
      <Sparkles size={28} className="text-purple-text" aria-hidden />
      <p className="heading text-lg">{line}</p>
      <div className="w-full">
        <Progress value={done / total} label={t('generating.progress', 'Pages')} />
      </div>
      <p className="tnum text-sm text-muted-foreground">
        {t('generating.page', 'Page {{number}} of {{total}}: {{name}}', { number: done + 1, total, name })}
      </p>
    </output>
  )
}
