import { LoaderCircle } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import './progress.css'
import type { GenerationType } from './generationTypes'

const pause = 2200

/** What is going on, for each kind of answer. */
function useTexts(type: GenerationType | undefined): string[] {
  const { t } = useTranslation('editor')
  const texts: Partial<Record<GenerationType | 'default', string[]>> = {
    default: [t('aiProgress.reading', 'Reading what you wrote…'), t('aiProgress.thinking', 'Thinking about it…')],
    edit: [
      t('aiProgress.looking', 'Looking at the page…'),
      t('aiProgress.change', 'Working out the change…'),
      t('aiProgress.almost', 'Almost there…'),
    ],
    design: [
      t('aiProgress.template', 'Looking for a template that fits…'),
      t('aiProgress.words', 'Writing the words…'),
      t('aiProgress.arranging', 'Arranging the page…'),
      t('aiProgress.brand', 'Putting on the look of your brand…'),
    ],
    menu: [t('aiProgress.menu', 'Reading the menu…'), t('aiProgress.prices', 'Writing down dishes and prices…')],
    gradient: [t('aiProgress.colors', 'Mixing colors…')],
    shape: [t('aiProgress.shape', 'Drawing the outline…')],
    image: [t('aiProgress.image', 'Looking for the right image…'), t('aiProgress.almost', 'Almost there…')],
    logo: [t('aiProgress.logo', 'Working on the logo…')],
    sticker: [t('aiProgress.sticker', 'Drawing the sticker…'), t('aiProgress.cutting', 'Cutting it out…')],
    chart: [t('aiProgress.chart', 'Drawing the chart…')],
    video: [t('aiProgress.video', 'Looking for a video…'), t('aiProgress.videoLong', 'New videos take a few minutes…')],
  }
  return (type && texts[type]) ?? texts.default ?? []
}

type Props = { generationType?: GenerationType; staticText?: string }

function Turning({ texts }: { texts: string[] }) {
  const [at, setAt] = useState(0)
  const count = texts.length
  useEffect(() => {
    if (count < 2) return undefined
    const timer = setInterval(() => setAt((now) => (now + 1) % count), pause)
    return () => clearInterval(timer)
  }, [count])
  return <span className="progress-words">{texts[at]}</span>
}

/** Says in one line what is happening while somebody waits. */
export function GenerationProgress({ generationType, staticText }: Props) {
  const usual = useTexts(generationType)
  const texts = staticText ? [staticText] : usual
  return (
    <output className="flex items-center gap-2 text-sm text-muted-foreground">
      <LoaderCircle size={14} aria-hidden className="shrink-0 animate-spin motion-reduce:animate-none" />
      <Turning key={`${texts.length} ${staticText ?? ''}`} texts={texts} />
    </output>
  )
}
